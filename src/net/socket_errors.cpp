#include "net/socket_errors.h"

#include <cerrno>

namespace {

constexpr struct {
    int error, number;
    const char* name;
} kErrors[] = {
    {EACCES, 10013, "AccessDenied"},
    {EINVAL, 10022, "InvalidArgument"},
    {EMFILE, 10024, "TooManyOpenSockets"},
    {EMSGSIZE, 10040, "MessageSize"},
    {EAFNOSUPPORT, 10047, "AddressFamilyNotSupported"},
    {EADDRINUSE, 10048, "AddressAlreadyInUse"},
    {EADDRNOTAVAIL, 10049, "AddressNotAvailable"},
    {ENETDOWN, 10050, "NetworkDown"},
    {ENETUNREACH, 10051, "NetworkUnreachable"},
    {ENETRESET, kSocketNetworkReset, "NetworkReset"},
    {ECONNABORTED, kSocketAborted, "ConnectionAborted"},
    {ECONNRESET, kSocketReset, "ConnectionReset"},
    {EPIPE, kSocketReset, "ConnectionReset"},
    {ENOBUFS, kSocketNoBufferSpace, "NoBufferSpaceAvailable"},
    {ENOTCONN, 10057, "NotConnected"},
    {ETIMEDOUT, kSocketTimedOut, "TimedOut"},
    {ECONNREFUSED, 10061, "ConnectionRefused"},
    {EHOSTDOWN, 10064, "HostDown"},
    {EHOSTUNREACH, 10065, "HostUnreachable"},
};

}  // namespace

int SocketErrorNumber(int error) {
    for (const auto& known : kErrors)
        if (known.error == error) return known.number;
    return kNetworkThreadFailed;
}

std::string SocketErrorName(int number) {
    for (const auto& known : kErrors)
        if (known.number == number) return known.name;
    return std::to_string(number);
}
