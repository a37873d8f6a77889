// Sockets of the connections to game servers, and their threads.
#pragma once

#include <sys/socket.h>

#include <atomic>
#include <chrono>
#include <memory>
#include <string>

#include "base/tracked.h"
#include "base/worker_thread.h"

struct Address {
    sockaddr_storage address{};
    socklen_t length = 0;

    std::string Text() const;  // the IP address without the port
    int Port() const;
};

// No DNS look-up: the functions throw if the host isn't an IP address.
namespace NetworkHelper {
Address ToIPEndPoint(const std::string& host, int port);
Address ToIPEndPoint(const std::string& hostAndPort);  // "127.0.0.1:9000"
}  // namespace NetworkHelper

[[noreturn]] void ThrowSocketError(int error);  // error: an errno value

// Closed when the last thread that uses it has ended.
struct Socket {
    Socket(const Address& address, int type);  // SOCK_STREAM or SOCK_DGRAM
    Socket(const Socket&) = delete;
    ~Socket();

    // Interrupts blocking calls on the socket, without an error.
    void Shutdown();
    int LocalPort() const;

    const Address address;
    const int fd;
    std::atomic<bool> isShut = false;
};

// Calls back once, with null if the server can't be reached.
class SocketConnector : public WorkerThread {
public:
    using OnEnd = Callback<void(const std::shared_ptr<Socket>&)>;

    static inline std::chrono::milliseconds longestAttempt{15'000};

    SocketConnector(std::string host, int port, OnEnd onEnd)
        : mHost(std::move(host)), mPort(port), mOnEnd(std::move(onEnd)) {}

    std::string RemoteAddress() const { return mHost + ":" + std::to_string(mPort); }

protected:
    Address FindAddress(const std::stop_token& token) const;
    static void Wait(std::chrono::milliseconds time, const std::stop_token& token);
    // event: POLLIN or POLLOUT. Returns false after a timeout.
    static bool WaitFor(short event, const Socket& socket, std::chrono::milliseconds time,
                        const std::stop_token& token);

    void OnThreadCompleted() override { mOnEnd(mSocket); }
    void OnThreadFaulted(const std::exception_ptr&) override { mOnEnd(nullptr); }
    void OnStartFailed() override;  // posts the result, because the owner may still be under construction

    const std::string mHost;
    const int mPort;
    std::shared_ptr<Socket> mSocket;

private:
    const OnEnd mOnEnd;
};

// Reads or writes a connected socket.
class SocketThread : public WorkerThread {
public:
    SocketThread(std::shared_ptr<Socket> socket, Callback<void(int)> onError)
        : mSocket(std::move(socket)), mOnError(std::move(onError)) {}

    std::string RemoteAddress() const {
        return mSocket->address.Text() + ":" + std::to_string(mSocket->address.Port());
    }

    void Dispose() override;

protected:
    void OnStartFailed() override;
    void ReportError(int number) const;  // posts a socket error number to the owner

    const std::shared_ptr<Socket> mSocket;

private:
    const Callback<void(int)> mOnError;
};
