// The numbers under which connection failures are shown, logged and reported, whatever the system calls them.
#pragma once

#include <string>

inline constexpr int kSocketNetworkReset = 10052;
inline constexpr int kSocketAborted = 10053;
inline constexpr int kSocketReset = 10054;
inline constexpr int kSocketNoBufferSpace = 10055;
inline constexpr int kSocketTimedOut = 10060;
inline constexpr int kNetworkThreadFailed = 10014;  // no socket error

// Of an errno value.
int SocketErrorNumber(int error);

// "ConnectionReset", or the number of an error that has no name.
std::string SocketErrorName(int number);
