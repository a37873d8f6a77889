// Details of the client, sent with each login.
#pragma once

#include <string>

namespace protocol {
class ClientInfo;
}

// Also creates a new session id.
void InitializeClientInfo(protocol::ClientInfo& info, const std::string& account);
