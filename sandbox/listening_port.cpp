/*
 * Holds one port number for the life of the object, while clients can connect during part of it.
 * Reserve binds keeper sockets that never listen. Listen binds a second socket beside each keeper,
 * and Shut closes just those, so the number stays the same when listening resumes. Work on the
 * listeners goes through Loop::Do, which keeps mListeners and the callback on the loop's thread.
 */
#include "sandbox/listening_port.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <stdexcept>
#include <utility>

namespace sandbox {

namespace {

// Returns a bound socket, or -1 with the reason in errno.
int BindTo(int family, int port) {
    const sockaddr_in ipv4{
        .sin_family = AF_INET, .sin_port = htons(static_cast<uint16_t>(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}};
    const sockaddr_in6 ipv6{.sin6_family = AF_INET6, .sin6_port = ipv4.sin_port, .sin6_addr = IN6ADDR_LOOPBACK_INIT};
    const int bound = socket(family, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const int on = 1;
    // Keeps the IPv6 socket out of the IPv4 space, where another socket holds the same number.
    if (family == AF_INET6) setsockopt(bound, IPPROTO_IPV6, IPV6_V6ONLY, &on, sizeof on);
    // Allows a second socket on the port: one reserves it, the other listens.
    setsockopt(bound, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    const int result = family == AF_INET ? bind(bound, reinterpret_cast<const sockaddr*>(&ipv4), sizeof ipv4)
                                         : bind(bound, reinterpret_cast<const sockaddr*>(&ipv6), sizeof ipv6);
    if (result == 0) return bound;
    // close may overwrite errno, which Reserve compares with EADDRINUSE.
    const int error = errno;
    close(bound);
    errno = error;
    return -1;
}

// Works for IPv4 sockets too: sockaddr_in6 is the larger structure, and on Linux both have the
// family and port at the same offsets.
sockaddr_in6 AddressOf(int bound) {
    sockaddr_in6 address{};
    socklen_t length = sizeof address;
    getsockname(bound, reinterpret_cast<sockaddr*>(&address), &length);
    return address;
}

}  // namespace

ListeningPort::ListeningPort(Loop& loop, OnConnect onConnect) : mLoop(loop), mOnConnect(std::move(onConnect)) {
    Reserve();
    Listen();
}

ListeningPort::~ListeningPort() {
    for (const int keeper : mKeepers) close(keeper);
}

void ListeningPort::Reserve() {
    for (int attempt = 0; attempt < 20; ++attempt) {
        // Port 0 lets the system pick a free IPv4 port. The same number may be in use for IPv6,
        // and then the next attempt asks for another.
        const int first = BindTo(AF_INET, 0);
        if (first < 0) break;
        mNumber = ntohs(AddressOf(first).sin6_port);
        const int second = BindTo(AF_INET6, mNumber);
        if (second < 0 && errno == EADDRINUSE) {
            close(first);
            continue;
        }
        mKeepers.push_back(first);
        // If IPv6 fails for a different reason, the port serves IPv4 alone.
        if (second >= 0) mKeepers.push_back(second);
        return;
    }
    throw std::runtime_error("the sandbox finds no free port");
}

void ListeningPort::Listen() {
    mLoop.Do([this] {
        if (!mListeners.empty()) return;
        for (const int keeper : mKeepers) {
            const int listener = BindTo(AddressOf(keeper).sin6_family, mNumber);
            if (listener >= 0) mListeners.push_back(listener);
            if (listener < 0 || listen(listener, SOMAXCONN) != 0)
                throw std::runtime_error("the sandbox cannot listen at its port");
            mLoop.Watch(listener, POLLIN, [this, listener] { Accept(listener); });
        }
    });
}

void ListeningPort::Shut() {
    mLoop.Do([this] {
        for (const int listener : std::exchange(mListeners, {})) {
            // Unwatch must come before close, because the system may give the closed number to a
            // new socket.
            mLoop.Unwatch(listener);
            close(listener);
        }
    });
}

void ListeningPort::AcceptWaiting() {
    mLoop.Do([this] {
        for (const int listener : mListeners) Accept(listener);
    });
}

void ListeningPort::Accept(int listener) {
    // Takes all waiting connections. The listener is non-blocking, so accept4 fails instead of
    // waiting when none is left.
    while (true) {
        sockaddr_in6 peer{};
        socklen_t length = sizeof peer;
        const int socket = accept4(listener, reinterpret_cast<sockaddr*>(&peer), &length, SOCK_CLOEXEC);
        if (socket < 0) return;
        const int on = 1;
        setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        mOnConnect(socket, ntohs(peer.sin6_port));
    }
}

}  // namespace sandbox
