// Listens on a free local TCP port, for tests that act as the server.
#pragma once

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "net/socket.h"

struct TcpListener {
    const int fd = socket(AF_INET, SOCK_STREAM, 0);
    int port;

    TcpListener() {
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t length = sizeof address;
        if (bind(fd, reinterpret_cast<sockaddr*>(&address), length) != 0 || listen(fd, 1) != 0) ThrowSocketError(errno);
        getsockname(fd, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
    }
    TcpListener(const TcpListener&) = delete;
    ~TcpListener() { close(fd); }
};
