// A game server that players can choose.
#pragma once

#include <string>

struct ServerInfo {
    std::string Name;
    std::string Key;
    std::string Host;
    std::string DataHost;  // web address of what the operators publish for it
    int ServerId = 0;
};
