// The sockets of the connections to the game servers, and the threads that make and use them.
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

    std::string Text() const;  // without the port
    int Port() const;
};

// Nothing is looked up: they throw for a host that is no IP address.
namespace NetworkHelper {
Address ToIPEndPoint(const std::string& host, int port);
Address ToIPEndPoint(const std::string& hostAndPort);  // "127.0.0.1:9000"
}  // namespace NetworkHelper

[[noreturn]] void ThrowSocketError(int error);  // an errno value

// Closed when the last of its threads has ended.
struct Socket {
    Socket(const Address& address, int type);  // SOCK_STREAM or SOCK_DGRAM
    Socket(const Socket&) = delete;
    ~Socket();

    // Ends the calls that are blocked on it; they are no errors then.
    void Shutdown();
    int LocalPort() const;

    const Address address;
    const int fd;
    std::atomic<bool> isShut = false;
};

// Makes the socket of a connection. Its end is told once, with null when the server cannot be reached.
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
    // For POLLIN or POLLOUT; false when the time is over.
    static bool WaitFor(short event, const Socket& socket, std::chrono::milliseconds time,
                        const std::stop_token& token);

    void OnThreadCompleted() override { mOnEnd(mSocket); }
    void OnThreadFaulted(const std::exception_ptr&) override { mOnEnd(nullptr); }
    void OnStartFailed() override;  // its owner may still be in the making

    const std::string mHost;
    const int mPort;
    std::shared_ptr<Socket> mSocket;  // once it is connected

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
    void ReportError(int number) const;  // to the owner, with its number for the player

    const std::shared_ptr<Socket> mSocket;

private:
    const Callback<void(int)> mOnError;
};
