// What the servers learn about the client with each login.
#pragma once

#include <string>

namespace protocol {
class ClientInfo;
}

// Begins a new session id.
void InitializeClientInfo(protocol::ClientInfo& info, const std::string& account);
