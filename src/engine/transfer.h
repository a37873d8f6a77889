// What every transfer from a server keeps to: only servers with a valid certificate are spoken to, and those on this
// machine without one.
#pragma once

#include <string>

// File with the certificates to trust in place of the system's. Set before the first transfer.
inline std::string trustedAuthorities;

void PrepareTransfer(void* curl, const std::string& url);
