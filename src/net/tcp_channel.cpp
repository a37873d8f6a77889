#include "net/tcp_channel.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <condition_variable>
#include <future>
#include <mutex>
#include <system_error>

#include "base/log.h"
#include "base/post.h"
#include "base/worker_thread.h"
#include "net/socket_errors.h"

using namespace std::chrono_literals;

namespace {

constexpr int kAttempts = 3;
constexpr auto kPauseAfterFailure = 500ms;
constexpr auto kStopCheck = 20ms;                    // how soon a thread that waits notices that it shall stop
constexpr size_t kMaxWaitingBytes = kMaxPacketSize;  // for a server that does not read

[[noreturn]] void ThrowError(int error) { throw std::system_error(error, std::system_category()); }

// The number of an error, with a line in the log.
int LogSocketError(const std::exception& error) {
    LogError("{}", error.what());
    const auto* systemError = dynamic_cast<const std::system_error*>(&error);
    return systemError ? SocketErrorNumber(systemError->code().value()) : kNetworkThreadFailed;
}

bool IsNumeric(const std::string& host) {
    char address[sizeof(in6_addr)];
    return inet_pton(AF_INET, host.c_str(), address) == 1 || inet_pton(AF_INET6, host.c_str(), address) == 1;
}

struct Address {
    sockaddr_storage address{};
    socklen_t length = 0;

    std::string Text() const {
        char text[NI_MAXHOST] = "";
        getnameinfo(reinterpret_cast<const sockaddr*>(&address), length, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
        return text;
    }
};

Address LookUp(const std::string& host, int port) {
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;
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

// Closed when the last of its threads has ended.
struct TChannel::Socket {
    explicit Socket(const Address& address)
        : address(address), fd(socket(address.address.ss_family, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        if (fd < 0) ThrowError(errno);
        const int on = 1;
        setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    }
    Socket(const Socket&) = delete;
    ~Socket() { close(fd); }

    // Ends the calls that are blocked on it; they are no errors then.
    void Shutdown() {
        isShut = true;
        shutdown(fd, SHUT_RDWR);
    }

    const Address address;
    const int fd;
    std::atomic<bool> isShut = false;
};

class TChannel::Connector : public WorkerThread {
public:
    Connector(std::string host, int port, Callback<void(const std::shared_ptr<Socket>&)> onEnd)
        : mHost(std::move(host)), mPort(port), mOnEnd(std::move(onEnd)) {}

protected:
    void ThreadProc(const std::stop_token& token) override {
        for (int attempt = 0; attempt < kAttempts && !mSocket; ++attempt) try {
                auto socket = std::make_shared<Socket>(FindAddress(token));
                Connect(*socket, token);
                mSocket = std::move(socket);
            } catch (const std::exception& error) {
                LogError("Cannot connect to {}:{}: {}", mHost, mPort, error.what());
                const auto end = std::chrono::steady_clock::now() + kPauseAfterFailure;
                while (std::chrono::steady_clock::now() < end) Wait(token);
            }
    }

    void OnThreadCompleted() override { mOnEnd(mSocket); }
    void OnThreadFaulted(const std::exception_ptr&) override { mOnEnd(nullptr); }
    void OnStartFailed() override { mOnEnd(nullptr); }

private:
    static void Wait(const std::stop_token& token) {
        StopIfAsked(token);
        std::this_thread::sleep_for(kStopCheck);
    }

    // Nothing ends a look-up early, so it has a thread that may be left behind.
    Address FindAddress(const std::stop_token& token) const {
        if (IsNumeric(mHost)) return LookUp(mHost, mPort);
        std::packaged_task<Address()> lookUp([host = mHost, port = mPort] { return LookUp(host, port); });
        auto address = lookUp.get_future();
        std::thread(std::move(lookUp)).detach();
        while (address.wait_for(kStopCheck) != std::future_status::ready) StopIfAsked(token);
        return address.get();
    }

    static void Connect(const Socket& socket, const std::stop_token& token) {
        fcntl(socket.fd, F_SETFL, O_NONBLOCK);
        if (connect(socket.fd, reinterpret_cast<const sockaddr*>(&socket.address.address), socket.address.length) !=
                0 &&
            errno != EINPROGRESS)
            ThrowError(errno);
        pollfd writable{socket.fd, POLLOUT, 0};
        while (poll(&writable, 1, kStopCheck.count()) <= 0) StopIfAsked(token);
        int error = 0;
        socklen_t length = sizeof error;
        getsockopt(socket.fd, SOL_SOCKET, SO_ERROR, &error, &length);
        if (error != 0) ThrowError(error);
        fcntl(socket.fd, F_SETFL, 0);
    }

    const std::string mHost;
    const int mPort;
    const Callback<void(const std::shared_ptr<Socket>&)> mOnEnd;
    std::shared_ptr<Socket> mSocket;
};

class TChannel::Sender : public WorkerThread {
public:
    Sender(std::shared_ptr<Socket> socket, Callback<void(int)> onError)
        : mSocket(std::move(socket)), mOnError(std::move(onError)) {}

    void Send(const MessagePacket& packet) {
        {
            const std::lock_guard guard(mLock);
            if (mFailed) return;
            if (mWaiting.size() > kMaxWaitingBytes) {
                mFailed = true;
                LogError("The server does not read what it is sent.");
                Post(Unguarded([onError = mOnError] { onError(kSocketNoBufferSpace); }));
                return;
            }
            AppendPacket(mWaiting, packet);
        }
        mHasWork.notify_one();
    }

    void Dispose() override {
        WorkerThread::Dispose();
        mSocket->Shutdown();
    }

protected:
    void ThreadLoopStep(const std::stop_token& token) override {
        {
            std::unique_lock guard(mLock);
            mHasWork.wait(guard, token, [this] { return !mWaiting.empty(); });
            StopIfAsked(token);
            mWaiting.swap(mSending);
        }
        for (std::string_view rest = mSending; !rest.empty();) {
            const ssize_t sent = send(mSocket->fd, rest.data(), rest.size(), MSG_NOSIGNAL);
            if (mSocket->isShut) throw Stopped();
            if (sent < 0 && errno != EINTR) Fail(errno);
            rest.remove_prefix(std::max<ssize_t>(sent, 0));
        }
        mSending.clear();
    }

private:
    [[noreturn]] void Fail(int error) {
        {
            const std::lock_guard guard(mLock);
            mFailed = true;
        }
        Post(Unguarded([onError = mOnError, number = SocketErrorNumber(error)] { onError(number); }));
        ThrowError(error);
    }

    const std::shared_ptr<Socket> mSocket;
    const Callback<void(int)> mOnError;
    std::mutex mLock;
    std::condition_variable_any mHasWork;
    std::string mWaiting;  // packets, under the lock
    bool mFailed = false;  // under the lock
    std::string mSending;
};

class TChannel::Receiver : public WorkerThread {
public:
    Receiver(std::shared_ptr<Socket> socket, Callback<void(std::string_view)> onReceive, Callback<void(int)> onError)
        : mSocket(std::move(socket)), mOnReceive(std::move(onReceive)), mOnError(std::move(onError)) {}

    void Dispose() override {
        WorkerThread::Dispose();
        mSocket->Shutdown();
    }

protected:
    void ThreadProc(const std::stop_token&) override {
        try {
            while (true) Read();
        } catch (const std::exception& error) {
            Post(Unguarded([onError = mOnError, number = LogSocketError(error)] { onError(number); }));
        }
    }

private:
    void Read() {
        const ssize_t count = recv(mSocket->fd, mCollector.Room(), RawPacketCollector::kReadSize, 0);
        if (mSocket->isShut) throw Stopped();
        if (count == 0) ThrowError(ECONNRESET);  // the server has closed it
        if (count < 0 && errno != EINTR) ThrowError(errno);
        if (count > 0)
            Post(Unguarded([onReceive = mOnReceive, packets = mCollector.Add(count)] { onReceive(packets); }));
    }

    const std::shared_ptr<Socket> mSocket;
    const Callback<void(std::string_view)> mOnReceive;
    const Callback<void(int)> mOnError;
    RawPacketCollector mCollector;
};

TChannel::TChannel(std::string host, int port, Owner owner)
    : mHost(std::move(host)), mPort(port), mOwner(std::move(owner)) {
    mConnector = std::make_shared<Connector>(mHost, mPort, Guard(this, &TChannel::OnConnect));
    mConnector->Start();
}

TChannel::~TChannel() {
    if (mConnector) mConnector->Dispose();
    if (mSender) mSender->Dispose();
    if (mReceiver) mReceiver->Dispose();
}

void TChannel::Send(const MessagePacket& packet) {
    if (mSender) mSender->Send(packet);
}

void TChannel::OnConnect(const std::shared_ptr<Socket>& socket) {
    mConnector.reset();
    if (socket) {
        mHost = socket->address.Text();
        const auto onError = Guard(this, [this](int number) { mOwner.onSocketError(number); });
        const auto onReceive = Guard(this, [this](std::string_view packets) { mOwner.onReceive(packets); });
        mSender = std::make_shared<Sender>(socket, onError);
        mReceiver = std::make_shared<Receiver>(socket, onReceive, onError);
        mSender->Start();
        mReceiver->Start();
    }
    mOwner.onConnect(socket != nullptr);
}
