// A UDP socket on loopback, for tests that act as the peer.
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <optional>
#include <string>

#include "net/socket.h"

struct UdpSocket {
    int fd = socket(AF_INET, SOCK_DGRAM | SOCK_NONBLOCK, 0);
    int port;
    Address from;  // sender of the last datagram

    explicit UdpSocket(int wantedPort = 0) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(wantedPort), .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        if (bind(fd, reinterpret_cast<sockaddr*>(&address), length) != 0) ThrowSocketError(errno);
        getsockname(fd, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
    }
    UdpSocket(const UdpSocket&) = delete;
    ~UdpSocket() { close(fd); }

    Address OwnAddress() const {
        Address address;
        address.length = sizeof address.address;
        getsockname(fd, reinterpret_cast<sockaddr*>(&address.address), &address.length);
        return address;
    }

    std::optional<std::string> Receive() {
        std::string datagram(65536, 0);
        from.length = sizeof from.address;
        const ssize_t count =
            recvfrom(fd, datagram.data(), datagram.size(), 0, reinterpret_cast<sockaddr*>(&from.address), &from.length);
        if (count < 0) return std::nullopt;
        datagram.resize(count);
        return datagram;
    }
    void Answer(std::string_view datagram) const {
        sendto(fd, datagram.data(), datagram.size(), 0, reinterpret_cast<const sockaddr*>(&from.address), from.length);
    }
};
