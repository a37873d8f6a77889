#include "sandbox/door.h"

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

// A listening socket, or -1 with the reason in errno.
int ListenAt(int family, const sockaddr* address, socklen_t length) {
    const int listener = socket(family, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int on = 1;
    if (family == AF_INET6) setsockopt(listener, IPPROTO_IPV6, IPV6_V6ONLY, &on, sizeof on);
    setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);  // to open again where connections have ended
    if (bind(listener, address, length) == 0 && listen(listener, SOMAXCONN) == 0) return listener;
    const int error = errno;
    close(listener);
    errno = error;
    return -1;
}

}  // namespace

Door::Door(Loop& loop, OnConnect onConnect) : mLoop(loop), mOnConnect(std::move(onConnect)) { Open(); }

void Door::Open() {
    mLoop.Do([this] {
        Listen();
        for (const int listener : mListeners) mLoop.Watch(listener, POLLIN, [this, listener] { Accept(listener); });
    });
}

void Door::Shut() {
    mLoop.Do([this] {
        for (const int listener : std::exchange(mListeners, {})) {
            mLoop.Unwatch(listener);
            close(listener);
        }
    });
}

void Door::Accept(int listener) {
    sockaddr_in6 peer{};  // has its port where an IPv4 address has it
    socklen_t length = sizeof peer;
    const int socket = accept4(listener, reinterpret_cast<sockaddr*>(&peer), &length, SOCK_CLOEXEC);
    if (socket < 0) return;
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    mOnConnect(socket, ntohs(peer.sin6_port));
}

void Door::Listen() {
    for (int attempt = 0; attempt < 20; ++attempt) {
        sockaddr_in ipv4{.sin_family = AF_INET,
                         .sin_port = htons(static_cast<uint16_t>(mPort)),
                         .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof ipv4;
        const int first = ListenAt(AF_INET, reinterpret_cast<const sockaddr*>(&ipv4), length);
        if (first < 0) break;
        getsockname(first, reinterpret_cast<sockaddr*>(&ipv4), &length);
        const sockaddr_in6 ipv6{
            .sin6_family = AF_INET6, .sin6_port = ipv4.sin_port, .sin6_addr = IN6ADDR_LOOPBACK_INIT};
        const int second = ListenAt(AF_INET6, reinterpret_cast<const sockaddr*>(&ipv6), sizeof ipv6);
        if (second < 0 && errno == EADDRINUSE) {  // somebody else's port there
            close(first);
            continue;
        }
        mPort = ntohs(ipv4.sin_port);
        mListeners.push_back(first);
        if (second >= 0) mListeners.push_back(second);
        return;
    }
    throw std::runtime_error("the sandbox finds no free port");
}

}  // namespace sandbox
