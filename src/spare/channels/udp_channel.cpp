/*
 * Connects to a server over UDP and exchanges packets on separate threads. The connector repeats a
 * small request until the server answers, then hands its socket to OnConnect, which starts a
 * sender and a receiver on that same socket. Send puts packets into the sender's queue; the
 * receiver restores whole packets from datagrams and passes them to the owner through Post. Once
 * the socket is marked as shut, a failed call raises Stopped instead of reporting an error.
 */
#include "spare/channels/udp_channel.h"

#include <poll.h>

#include <array>
#include <condition_variable>
#include <mutex>
#include <system_error>
#include <vector>

#include "base/bytes.h"
#include "base/log.h"
#include "base/post.h"
#include "net/socket.h"
#include "net/socket_errors.h"

using namespace std::chrono_literals;

namespace {

constexpr int kUdpAttempts = 10;
constexpr auto kAnswerTimeout = 5000ms;

// Both handshake messages have 8 bytes: the length and an id.
constexpr uint16_t MSGID_UDP_SYN = 60001;
constexpr uint16_t MSGID_UDP_ACK = 60002;
constexpr size_t kHandshakeSize = 8;

bool IsHandshakeAnswer(std::string_view datagram) {
    return datagram.size() == kHandshakeSize && ReadFrom<uint32_t>(datagram.data()) == kHandshakeSize &&
           ReadFrom<uint16_t>(datagram.data() + 6) == MSGID_UDP_ACK;
}

// Follows the length fields from packet to packet: lengths of 100 and 200 fill a datagram of 300
// bytes, but 100 and 250 don't fit. Lengths below the header's size are rejected too, since a
// length of zero would keep the loop from advancing.
bool HoldsWholePackets(std::string_view datagram) {
    while (datagram.size() >= kPacketHeaderSize) {
        const auto length = ReadFrom<uint32_t>(datagram.data());
        if (length < kPacketHeaderSize || length > datagram.size()) return false;
        datagram.remove_prefix(length);
    }
    return datagram.empty();
}

class DatagramThread : public SocketThread {
protected:
    using SocketThread::SocketThread;

    void OnFailure(int error) const {
        // Comes first, because shutting the socket makes pending calls fail, and that is no error
        // to report.
        if (mSocket->isShut) throw Stopped();
        if (error == EAGAIN || error == EINTR || error == EINPROGRESS) return;
        LogError("UDP: {}", std::system_category().message(error));
        ReportError(SocketErrorNumber(error));
    }
};

}  // namespace

class UChannel::Connector : public SocketConnector {
public:
    using SocketConnector::SocketConnector;

protected:
    void ThreadProc(const std::stop_token& token) override {
        auto socket = std::make_shared<Socket>(FindAddress(token), SOCK_DGRAM);
        // Makes the system drop datagrams from other senders.
        if (connect(socket->fd, reinterpret_cast<const sockaddr*>(&socket->address.address), socket->address.length) !=
            0)
            ThrowSocketError(errno);
        // Ends with the first answer. If none comes, mSocket stays null after ten tries, which at
        // five seconds of waiting each take up to 50 seconds.
        for (int attempt = 0; attempt < kUdpAttempts && !mSocket; ++attempt)
            if (Ask(*socket, token)) mSocket = socket;
    }

private:
    static bool Ask(const Socket& socket, const std::stop_token& token) {
        char request[kHandshakeSize] = {};
        WriteTo<uint32_t>(request, kHandshakeSize);
        WriteTo(request + 6, MSGID_UDP_SYN);
        if (send(socket.fd, request, sizeof request, 0) < 0) return false;
        if (!WaitFor(POLLIN, socket, kAnswerTimeout, token)) return false;
        // One byte more than an answer needs: recv cuts a longer datagram to the buffer, so it
        // counts nine bytes and fails the size check instead of passing as an answer.
        char answer[kHandshakeSize + 1];
        const ssize_t count = recv(socket.fd, answer, sizeof answer, MSG_DONTWAIT);
        return count > 0 && IsHandshakeAnswer({answer, static_cast<size_t>(count)});
    }
};

class UChannel::Sender : public DatagramThread {
public:
    using DatagramThread::DatagramThread;

    void Send(const MessagePacket& packet, int count) {
        {
            const std::lock_guard guard(mLock);
            AppendPacket(mWaiting.emplace_back(count).bytes, packet);
        }
        mHasWork.notify_one();
    }

protected:
    void ThreadLoopStep(const std::stop_token& token) override {
        {
            std::unique_lock guard(mLock);
            // Also returns on a stop request with nothing queued, hence the check after it.
            mHasWork.wait(guard, token, [this] { return !mWaiting.empty(); });
            StopIfAsked(token);
            // The previous step emptied mSending, so the swap leaves an empty queue for Send. The
            // lock is not held while datagrams are sent.
            mWaiting.swap(mSending);
        }
        for (const auto& [count, bytes] : mSending)
            for (int i = 0; i < count; ++i)
                if (send(mSocket->fd, bytes.data(), bytes.size(), MSG_NOSIGNAL) < 0) {
                    OnFailure(errno);
                    // Gives up the remaining copies of this packet; the next packet is still
                    // tried.
                    break;
                }
        mSending.clear();
    }

private:
    struct Datagram {
        int count;
        std::string bytes;
    };

    std::mutex mLock;
    std::condition_variable_any mHasWork;
    std::vector<Datagram> mWaiting;  // protected by mLock
    std::vector<Datagram> mSending;
};

class UChannel::Receiver : public DatagramThread {
public:
    Receiver(std::shared_ptr<Socket> socket, Callback<void(std::string_view)> onReceive, Callback<void(int)> onError)
        : DatagramThread(std::move(socket), std::move(onError)), mOnReceive(std::move(onReceive)) {}

protected:
    void ThreadLoopStep(const std::stop_token&) override {
        const ssize_t count = recv(mSocket->fd, mDatagram.data(), mDatagram.size(), 0);
        if (count < 0) OnFailure(errno);
        // Shutting a socket can also make recv return 0 without an error, so the flag is checked
        // here again.
        if (mSocket->isShut) throw Stopped();
        if (count <= 0) return;
        // Points into mDatagram, which the next recv overwrites; Collect therefore returns a copy
        // that the posted call can own.
        const std::string_view datagram(mDatagram.data(), count);
        if (IsHandshakeAnswer(datagram)) return;  // a late answer to a repeated connection request
        if (std::string packets = Collect(datagram); !packets.empty())
            Post(Unguarded([onReceive = mOnReceive, packets = std::move(packets)] { onReceive(packets); }));
    }

private:
    // A long packet may arrive in several datagrams. Complete packets reset the collector, so that a lost datagram
    // doesn't affect later ones.
    std::string Collect(std::string_view datagram) {
        if (HoldsWholePackets(datagram)) {
            mCollector = {};
            return std::string(datagram);
        }
        try {
            datagram.copy(mCollector.Room(), RawPacketCollector::kReadSize);
            return mCollector.Add(datagram.size());
        } catch (const std::exception& error) {
            LogError("UDP: {}", error.what());
            mCollector = {};
            return {};
        }
    }

    const Callback<void(std::string_view)> mOnReceive;
    std::array<char, RawPacketCollector::kReadSize> mDatagram;
    RawPacketCollector mCollector;
};

UChannel::UChannel(std::string host, int port, ChannelOwner owner) : mOwner(std::move(owner)) {
    mConnector = std::make_shared<Connector>(std::move(host), port, Guard(this, &UChannel::OnConnect));
    mConnector->Start();
}

UChannel::~UChannel() {
    // Before OnConnect there is just a connector, afterwards a sender and a receiver, or none of
    // them if connecting failed.
    if (mConnector) mConnector->Dispose();
    if (mSender) mSender->Dispose();
    if (mReceiver) mReceiver->Dispose();
}

void UChannel::Send(const MessagePacket& packet, int count) {
    // Before the connection is made, packets are dropped, not queued.
    if (mSender) mSender->Send(packet, count);
}

void UChannel::OnConnect(const std::shared_ptr<Socket>& socket) {
    mConnector.reset();
    if (socket) {
        const auto onError = Guard(this, [this](int number) { mOwner.onSocketError(number); });
        const auto onReceive = Guard(this, [this](std::string_view packets) { mOwner.onReceive(packets); });
        mSender = std::make_shared<Sender>(socket, onError);
        mReceiver = std::make_shared<Receiver>(socket, onReceive, onError);
        mSender->Start();
        mReceiver->Start();
    }
    // Comes last, so that the owner can already send from onConnect.
    mOwner.onConnect(socket != nullptr);
}
