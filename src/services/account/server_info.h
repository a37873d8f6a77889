// A game server that players can choose.
#pragma once

#include <string>

#include "base/names.h"

ENUM(NetworkProtocol, KCP, TCP, UDP, Dual, WebSocket)

struct ServerInfo {
    std::string Name;
    std::string Key;
    std::string Host;
    std::string DataHost;  // URL of the data that the operators publish for this server
    int ServerId = 0;
    // Ignored, because the client always uses TCP.
    NetworkProtocol Protocol = NetworkProtocol::KCP;
};
