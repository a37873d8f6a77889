#include "net/socket.h"

#include <arpa/inet.h>
#include <fmt/core.h>
#include <netdb.h>
#include <poll.h>
#include <unistd.h>

#include <cstring>
#include <future>
#include <system_error>

#include "base/post.h"
#include "base/text.h"
#include "net/socket_errors.h"

using namespace std::chrono_literals;

namespace {

constexpr auto kStopCheck = 20ms;  // interval at which waiting threads check for a stop request

bool IsNumeric(const std::string& host) {
    char address[sizeof(in6_addr)];
    return inet_pton(AF_INET, host.c_str(), address) == 1 || inet_pton(AF_INET6, host.c_str(), address) == 1;
}

struct Found {
    int error;  // result of getaddrinfo
    Address address;
};

Found LookUp(const std::string& host, int port) {
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;  // any single type, so that each address is listed only once
    addrinfo* list = nullptr;
    Found found{getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &list), {}};
    if (found.error != 0) return found;
    std::memcpy(&found.address.address, list->ai_addr, list->ai_addrlen);
    found.address.length = list->ai_addrlen;
    freeaddrinfo(list);
    return found;
}

}  // namespace

std::string Address::Text() const {
    char text[NI_MAXHOST] = "";
    getnameinfo(reinterpret_cast<const sockaddr*>(&address), length, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
}

int Address::Port() const {
    const auto* ipv4 = reinterpret_cast<const sockaddr_in*>(&address);
    const auto* ipv6 = reinterpret_cast<const sockaddr_in6*>(&address);
    return ntohs(address.ss_family == AF_INET6 ? ipv6->sin6_port : ipv4->sin_port);
}

Address NetworkHelper::ToIPEndPoint(const std::string& host, int port) {
    if (!IsNumeric(host) || port < 0 || port > UINT16_MAX)
        throw std::invalid_argument(fmt::format("{}:{} is no IP address with a port", host, port));
    return LookUp(host, port).address;
}

Address NetworkHelper::ToIPEndPoint(const std::string& hostAndPort) {
    const size_t colon = hostAndPort.rfind(':');
    const auto port = colon == std::string::npos ? std::nullopt : ToInt(hostAndPort.substr(colon + 1));
    return ToIPEndPoint(hostAndPort.substr(0, colon), port.value_or(-1));
}

void ThrowSocketError(int error) { throw std::system_error(error, std::system_category()); }

Socket::Socket(const Address& address, int type)
    : address(address), fd(socket(address.address.ss_family, type | SOCK_CLOEXEC, 0)) {
    if (fd < 0) ThrowSocketError(errno);
}

Socket::~Socket() { close(fd); }

void Socket::Shutdown() {
    isShut = true;
    shutdown(fd, SHUT_RDWR);
}

int Socket::LocalPort() const {
    Address local{.length = sizeof local.address};
    getsockname(fd, reinterpret_cast<sockaddr*>(&local.address), &local.length);
    return local.Port();
}

void SocketConnector::OnStartFailed() {
    Post(Unguarded([onEnd = mOnEnd] { onEnd(nullptr); }));
}

Address SocketConnector::FindAddress(const std::stop_token& token) const {
    // A look-up can't be cancelled, so it runs on a thread that may be abandoned.
    std::packaged_task<Found()> lookUp([host = mHost, port = mPort] { return LookUp(host, port); });
    auto result = lookUp.get_future();
    if (IsNumeric(mHost)) lookUp();
    else std::thread(std::move(lookUp)).detach();
    const auto end = std::chrono::steady_clock::now() + longestAttempt;
    while (result.wait_for(kStopCheck) != std::future_status::ready) {
        StopIfAsked(token);
        if (std::chrono::steady_clock::now() > end) throw std::runtime_error(mHost + " is not found in time");
    }
    const Found found = result.get();
    if (found.error != 0) throw std::runtime_error(fmt::format("{}: {}", mHost, gai_strerror(found.error)));
    return found.address;
}

void SocketConnector::Wait(std::chrono::milliseconds time, const std::stop_token& token) {
    for (const auto end = std::chrono::steady_clock::now() + time; std::chrono::steady_clock::now() < end;) {
        StopIfAsked(token);
        std::this_thread::sleep_for(kStopCheck);
    }
}

bool SocketConnector::WaitFor(short event, const Socket& socket, std::chrono::milliseconds time,
                              const std::stop_token& token) {
    for (const auto end = std::chrono::steady_clock::now() + time; std::chrono::steady_clock::now() < end;) {
        pollfd waiting{socket.fd, event, 0};
        if (poll(&waiting, 1, kStopCheck.count()) > 0) return true;
        StopIfAsked(token);
    }
    return false;
}

void SocketThread::OnStartFailed() { ReportError(kNetworkThreadFailed); }

void SocketThread::Dispose() {
    WorkerThread::Dispose();
    mSocket->Shutdown();
}

void SocketThread::ReportError(int number) const {
    Post(Unguarded([onError = mOnError, number] { onError(number); }));
}
