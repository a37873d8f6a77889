// Platform-independent numbers of connection errors, used for display, logs and reports.
#pragma once

#include <string>

inline constexpr int kSocketNetworkReset = 10052;
inline constexpr int kSocketAborted = 10053;
inline constexpr int kSocketReset = 10054;
inline constexpr int kSocketNoBufferSpace = 10055;
inline constexpr int kSocketTimedOut = 10060;
inline constexpr int kNetworkThreadFailed = 10014;  // used for any other error

// Converts an errno value. Returns kNetworkThreadFailed for an unknown one.
int SocketErrorNumber(int error);

// Returns a name such as "ConnectionReset", or the number of an unknown error.
std::string SocketErrorName(int number);
