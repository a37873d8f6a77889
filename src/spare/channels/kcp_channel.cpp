#include "spare/channels/kcp_channel.h"

#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>

#include "base/bytes.h"
#include "base/log.h"
#include "framework/time_manager.h"
#include "net/socket_errors.h"

namespace {

constexpr uint32_t kHandshakeTimeout = 10000;  // milliseconds
constexpr uint32_t kHandshakePeriod = 500;
constexpr size_t kMaxWaitingSegments = 512;
constexpr int kFinCount = 4;

uint32_t SegmentTime() { return static_cast<uint32_t>(TimeManager::CurrentSystemMilliseconds()); }

template <class... Numbers>
std::string Datagram(KcpProtocalType type, Numbers... numbers) {
    std::string datagram(1, static_cast<char>(type));
    (AppendTo(datagram, numbers, std::endian::little), ...);
    return datagram;
}

}  // namespace

KChannel::KChannel(uint32_t localConn, int socket, const Address& remote, Owner owner)
    : mLocalConn(localConn), mSocket(socket), mRemote(remote), mOwner(std::move(owner)), mCreateTime(SegmentTime()) {
    TrySend(Handshake());
}

KChannel::KChannel(uint32_t localConn, uint32_t remoteConn, int socket, const Address& remote, Owner owner)
    : mLocalConn(localConn), mSocket(socket), mRemote(remote), mOwner(std::move(owner)), mCreateTime(SegmentTime()) {
    StartKcp(remoteConn);
    TrySend(Handshake());
}

// Tells the peer that the connection is closed. After an error, the peer already knows or can't be reached.
KChannel::~KChannel() {
    for (int i = 0; i < kFinCount && mError == 0; ++i)
        TrySend(Datagram(KcpProtocalType::FIN, mLocalConn, mRemoteConn, mError));
}

void KChannel::StartKcp(uint32_t remoteConn) {
    mRemoteConn = remoteConn;
    mKcp.emplace(mLocalConn, mRemoteConn, Guard(this, [this](std::string_view bytes) {
                     mDatagrams.push_back(Datagram(KcpProtocalType::MSG, mLocalConn).append(bytes));
                 }));
}

std::string KChannel::Handshake() const {
    return mKcp ? Datagram(KcpProtocalType::ACK, mLocalConn, mRemoteConn) : Datagram(KcpProtocalType::SYN, mLocalConn);
}

// Doesn't report errors to the owner, because the constructor and the destructor call this too.
bool KChannel::TrySend(const std::string& datagram) const {
    if (sendto(mSocket, datagram.data(), datagram.size(), MSG_NOSIGNAL,
               reinterpret_cast<const sockaddr*>(&mRemote.address), mRemote.length) >= 0)
        return true;
    LogError("Reliable UDP: {}", std::system_category().message(errno));
    return false;
}

void KChannel::OnError(int error) {
    mError = error;
    mOwner.onError(error);
}

void KChannel::HandleConnnect(uint32_t remoteConn) {
    if (!mKcp) {
        StartKcp(remoteConn);
        mIsConnected = true;
        HandleSend();
    }
    // The peer only counts as connected after the first datagram, so send one even without data.
    mKcp->AnswerSoon();
}

void KChannel::HandleSend() {
    for (const std::string& message : mSendBuffer) mKcp->Send(message);
    mSendBuffer.clear();
}

void KChannel::HandleRecv(std::string_view datagram) {
    if (!mKcp) return;  // the handshake isn't complete; the peer will repeat the datagram
    mIsConnected = true;
    HandleSend();
    mKcp->Input(datagram, SegmentTime());
    for (const Ref<KChannel> alive = this; alive;) {
        const auto message = mKcp->Receive();
        if (!message) return mKcp->TakeDropped() ? OnError(kSocketNoBufferSpace) : void();
        if (message->empty()) OnError(kSocketNetworkReset);
        else mOwner.onReceive(*message);
    }
}

void KChannel::Send(std::string_view message) {
    if (message.size() > Kcp::kMaxMessage) throw std::length_error("the message is too long");
    if (mKcp && mKcp->WaitingSegments() > kMaxWaitingSegments) OnError(ERR_KcpWaitSendSizeTooLarge);
    else if (mIsConnected) mKcp->Send(message);
    else mSendBuffer.emplace_back(message);
}

void KChannel::Update() {
    const uint32_t now = SegmentTime();
    if (mIsConnected) {
        mKcp->Update(now);
    } else if (now - mCreateTime > kHandshakeTimeout) {
        return OnError(ERR_KcpCantConnect);
    } else if (now - mHandshakeTime >= kHandshakePeriod) {
        mHandshakeTime = now;
        mDatagrams.push_back(Handshake());
    }
    const auto datagrams = std::exchange(mDatagrams, {});
    if (!std::ranges::all_of(datagrams, [this](const auto& datagram) { return TrySend(datagram); }))
        OnError(ERR_SocketCantSend);  // must be the last call, because the owner may destroy the channel
}
