// Common settings of all transfers. Servers need a valid certificate, except on this machine.
#pragma once

#include <string>

// File with trusted certificates, replacing the system's. Set it before the first transfer.
inline std::string trustedAuthorities;

void PrepareTransfer(void* curl, const std::string& url);
