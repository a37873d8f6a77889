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

using namespace std::chrono_literals;

namespace {

constexpr auto kStopCheck = 20ms;  // how soon a thread that waits notices that it shall stop

bool IsNumeric(const std::string& host) {
    char address[sizeof(in6_addr)];
    return inet_pton(AF_INET, host.c_str(), address) == 1 || inet_pton(AF_INET6, host.c_str(), address) == 1;
}

Address LookUp(const std::string& host, int port) {
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;  // any one: each address comes once then
    addrinfo* found = nullptr;
    if (const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found))
        throw std::runtime_error(fmt::format("{}: {}", host, gai_strerror(error)));
    Address address;
    std::memcpy(&address.address, found->ai_addr, found->ai_addrlen);
    address.length = found->ai_addrlen;
    freeaddrinfo(found);
    return address;
}

}  // namespace

std::string Address::Text() const {
    char text[NI_MAXHOST] = "";
    getnameinfo(reinterpret_cast<const sockaddr*>(&address), length, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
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

// Nothing ends a look-up early, so it has a thread that may be left behind.
Address SocketConnector::FindAddress(const std::stop_token& token) const {
    if (IsNumeric(mHost)) return LookUp(mHost, mPort);
    std::packaged_task<Address()> lookUp([host = mHost, port = mPort] { return LookUp(host, port); });
    auto address = lookUp.get_future();
    std::thread(std::move(lookUp)).detach();
    while (address.wait_for(kStopCheck) != std::future_status::ready) StopIfAsked(token);
    return address.get();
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

void SocketThread::Dispose() {
    WorkerThread::Dispose();
    mSocket->Shutdown();
}

void SocketThread::ReportError(int number) const {
    Post(Unguarded([onError = mOnError, number] { onError(number); }));
}
