#include "net/tcp_channel.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>

#include <condition_variable>
#include <mutex>
#include <system_error>

#include "base/log.h"
#include "base/post.h"
#include "net/socket.h"
#include "net/socket_errors.h"

using namespace std::chrono_literals;

namespace {

constexpr int kAttempts = 3;
constexpr auto kPauseAfterFailure = 500ms;
constexpr auto kLongestFarewell = 1s;                // for sending the last packets before the socket is closed
constexpr size_t kMaxWaitingBytes = kMaxPacketSize;  // limit for bytes that wait to be sent
constexpr size_t kMaxPostedBytes = 1 << 20;          // limit for bytes that the owner hasn't received yet

int LogSocketError(const std::exception& error) {
    LogError("{}", error.what());
    const auto* systemError = dynamic_cast<const std::system_error*>(&error);
    return systemError ? SocketErrorNumber(systemError->code().value()) : kNetworkThreadFailed;
}

}  // namespace

class TChannel::Connector : public SocketConnector {
public:
    using SocketConnector::SocketConnector;

protected:
    void ThreadProc(const std::stop_token& token) override {
        for (int attempt = 0; attempt < kAttempts && !mSocket; ++attempt) try {
                const auto end = std::chrono::steady_clock::now() + longestAttempt;
                auto socket = std::make_shared<Socket>(FindAddress(token), SOCK_STREAM);
                Connect(*socket, end, token);
                mSocket = std::move(socket);
            } catch (const std::exception& error) {
                LogError("Cannot connect to {}:{}: {}", mHost, mPort, error.what());
                Wait(kPauseAfterFailure, token);
            }
    }

private:
    static void Connect(const Socket& socket, std::chrono::steady_clock::time_point end, const std::stop_token& token) {
        const int on = 1;
        setsockopt(socket.fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        fcntl(socket.fd, F_SETFL, O_NONBLOCK);
        if (connect(socket.fd, reinterpret_cast<const sockaddr*>(&socket.address.address), socket.address.length) !=
                0 &&
            errno != EINPROGRESS)
            ThrowSocketError(errno);
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - std::chrono::steady_clock::now());
        if (!WaitFor(POLLOUT, socket, left, token)) ThrowSocketError(ETIMEDOUT);
        int error = 0;
        socklen_t length = sizeof error;
        getsockopt(socket.fd, SOL_SOCKET, SO_ERROR, &error, &length);
        if (error != 0) ThrowSocketError(error);
        fcntl(socket.fd, F_SETFL, 0);
    }
};

class TChannel::Sender : public SocketThread {
public:
    using SocketThread::SocketThread;

    void Send(const MessagePacket& packet) {
        {
            const std::lock_guard guard(mLock);
            if (mFailed) return;
            if (mWaiting.size() > kMaxWaitingBytes) {
                mFailed = true;
                LogError("The server does not read what it is sent.");
                ReportError(kSocketNoBufferSpace);
                return;
            }
            AppendPacket(mWaiting, packet);
        }
        mHasWork.notify_one();
    }

    // Stops the thread after the last packets are sent, or at once if the server has stopped reading.
    void Dispose() override {
        if (pollfd room{mSocket->fd, POLLOUT, 0}; poll(&room, 1, 0) == 1 && room.revents == POLLOUT) {
            std::unique_lock guard(mLock);
            mIsDone.wait_for(guard, kLongestFarewell, [this] { return mFailed || (mWaiting.empty() && !mIsSending); });
        }
        SocketThread::Dispose();
    }

protected:
    void ThreadLoopStep(const std::stop_token& token) override {
        {
            std::unique_lock guard(mLock);
            mIsSending = false;
            mIsDone.notify_one();
            mHasWork.wait(guard, token, [this] { return !mWaiting.empty(); });
            StopIfAsked(token);
            mIsSending = true;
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
        mIsDone.notify_one();
        ReportError(SocketErrorNumber(error));
        ThrowSocketError(error);
    }

    std::mutex mLock;
    std::condition_variable_any mHasWork, mIsDone;
    std::string mWaiting;     // packets; protected by mLock
    bool mIsSending = false;  // protected by mLock
    bool mFailed = false;     // protected by mLock
    std::string mSending;
};

class TChannel::Receiver : public SocketThread {
public:
    Receiver(std::shared_ptr<Socket> socket, Callback<void(std::string_view)> onReceive, Callback<void(int)> onError)
        : SocketThread(std::move(socket), std::move(onError)), mOnReceive(std::move(onReceive)) {}

    void Pause(bool isPaused) {
        const std::lock_guard guard(mLock);
        if (std::exchange(mIsPaused, isPaused) && !isPaused) mHasRoom.notify_one();
    }

    void OnHandedOver(size_t bytes) {
        const std::lock_guard guard(mLock);
        mPostedBytes -= bytes;
        mHasRoom.notify_one();
    }

protected:
    void ThreadProc(const std::stop_token& token) override {
        try {
            while (true) {
                WaitForRoom(token);
                Read();
            }
        } catch (const std::exception& error) {
            ReportError(LogSocketError(error));
        }
    }

private:
    void WaitForRoom(const std::stop_token& token) {
        std::unique_lock guard(mLock);
        mHasRoom.wait(guard, token, [this] { return !mIsPaused && mPostedBytes < kMaxPostedBytes; });
        StopIfAsked(token);
    }

    void Read() {
        const ssize_t count = recv(mSocket->fd, mCollector.Room(), RawPacketCollector::kReadSize, 0);
        if (mSocket->isShut) throw Stopped();
        if (count == 0) {  // the server has closed the connection; the owner knows whether that is an error
            ReportError(kSocketReset);
            throw Stopped();
        }
        if (count < 0 && errno != EINTR) ThrowSocketError(errno);
        if (count > 0) PostToOwner(mCollector.Add(count));
    }

    void PostToOwner(std::string packets) {
        {
            const std::lock_guard guard(mLock);
            mPostedBytes += packets.size();
        }
        Post(Unguarded([onReceive = mOnReceive, packets = std::move(packets)] { onReceive(packets); }));
    }

    const Callback<void(std::string_view)> mOnReceive;
    RawPacketCollector mCollector;

    std::mutex mLock;
    std::condition_variable_any mHasRoom;
    bool mIsPaused = false;   // protected by mLock
    size_t mPostedBytes = 0;  // protected by mLock
};

TChannel::TChannel(std::string host, int port, ChannelOwner owner)
    : mHost(std::move(host)), mPort(port), mOwner(std::move(owner)), mTraffic{.port = port} {
    sAll.push_back(this);
    mConnector = std::make_shared<Connector>(mHost, mPort, Guard(this, &TChannel::OnConnect));
    mConnector->Start();
}

TChannel::~TChannel() {
    std::erase(sAll, this);
    if (mConnector) mConnector->Dispose();
    if (mSender) mSender->Dispose();
    if (mReceiver) mReceiver->Dispose();
}

void TChannel::Send(const MessagePacket& packet) {
    if (!mSender) return;
    mSender->Send(packet);
    mTraffic.sent += kPacketHeaderSize + packet.MsgBody.size();
}

void TChannel::PauseReading(bool isPaused) {
    if (mReceiver) mReceiver->Pause(isPaused);
}

void TChannel::OnConnect(const std::shared_ptr<Socket>& socket) {
    mConnector.reset();
    if (socket) {
        mHost = socket->address.Text();
        mTraffic.localPort = socket->LocalPort();
        const auto onError = Guard(this, [this](int number) {
            mTraffic.hasFailed = true;
            mOwner.onSocketError(number);
        });
        const auto onReceive = Guard(this, [this](std::string_view packets) {
            mTraffic.received += packets.size();
            mReceiver->OnHandedOver(packets.size());
            mOwner.onReceive(packets);
        });
        mSender = std::make_shared<Sender>(socket, onError);
        mReceiver = std::make_shared<Receiver>(socket, onReceive, onError);
        mSender->Start();
        mReceiver->Start();
    }
    mOwner.onConnect(socket != nullptr);
}
