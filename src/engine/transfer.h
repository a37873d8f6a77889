// Common settings of all transfers: only servers with a valid certificate are accepted, except on this machine.
#pragma once

#include <string>

// File with trusted certificates, used instead of the system's. Set it before the first transfer.
inline std::string trustedAuthorities;

void PrepareTransfer(void* curl, const std::string& url);
