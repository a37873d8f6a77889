// The address of a game server as "host:port".
#pragma once

#include <cstdlib>
#include <optional>
#include <string>

struct GateAddress {
    std::string host;
    int port;
};

// Needs a host and a port from 1 to 65535: "gate:9000" gives gate and 9000, while "gate", ":9000"
// and "gate:0" give nullopt.
inline std::optional<GateAddress> ParseGateAddress(const std::string& text) {
    // Splits at the last colon, because an IPv6 host contains colons itself.
    const size_t colon = text.rfind(':');
    if (colon == std::string::npos) return std::nullopt;
    std::string host = text.substr(0, colon);
    // IPv6 addresses have brackets: [::1]:9000.
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    const int port = std::atoi(text.c_str() + colon + 1);
    if (host.empty() || port <= 0 || port > 65535) return std::nullopt;
    return GateAddress{host, port};
}
