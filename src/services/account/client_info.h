// Information about the client that is sent to the servers with each login.
#pragma once

#include <string>

namespace protocol {
class ClientInfo;
}

// Starts a new session id.
void InitializeClientInfo(protocol::ClientInfo& info, const std::string& account);
