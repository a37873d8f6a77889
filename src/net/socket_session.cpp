#include "net/socket_session.h"

#include "base/clock.h"
#include "base/guid.h"
#include "base/log.h"
#include "base/singleton.h"
#include "protocol/player/connection.pb.h"

namespace {

constexpr size_t kMaxPacketCache = 50;

struct SessionId : Singleton<SessionId> {
    std::string id;
};

}  // namespace

SocketSession::SocketSession(std::string address, int port)
    : mAddress(std::move(address)), mHost(mAddress), mPort(port) {
    received.Add<protocol::KickNtfMsg>(this, &SocketSession::OnServerKickPlayer);
}

SocketSession::~SocketSession() = default;

void SocketSession::Connect(Callback<void(bool)> callback, bool isReconnect) {
    if (IsConnecting()) {
        LogError("Is already connecting. [{}:{}]", mAddress, mPort);
        return;
    }
    if (IsConnected()) {
        LogError("{}:{} is already connected.", mAddress, mPort);
        return;
    }
    mIsWaitingReconnect = isReconnect;
    mOnConnect = std::move(callback);
    mChannel = std::make_unique<TChannel>(
        mHost, mPort,
        ChannelOwner{Guard(this, &SocketSession::OnConnect), Guard(this, &SocketSession::OnReceive),
                     Guard(this, &SocketSession::OnChannelError)});
}

void SocketSession::OnConnect(bool success) {
    if (success) {
        mHost = mChannel->Host();  // reconnections must reach the same server
        mIsKickedByServer = false;
        if (mEnableServerTimeSync) {
            if (!mServerTimeSync) mServerTimeSync.emplace(*this);
            mServerTimeSync->InitOnConnected();
        }
    } else {
        mChannel.reset();
    }
    std::exchange(mOnConnect, {})(success);
}

void SocketSession::Disconnect(bool fullDispose) {
    mChannel.reset();
    mChannelError = 0;
    if (mServerTimeSync) mServerTimeSync->ClearOnDisconnected();
    if (fullDispose) {
        mServerTimeSync.reset();
        mCanReconnect = false;
        received.ClearQueue();
    }
    OnSocketErrorCallback.Clear();
    OnHeartBeatWarningListener.Clear();
    OnServerKickPlayerCallback.Clear();
    // If the session was still connecting, report the failure to the caller of Connect() in the next frame.
    if (mOnConnect)
        Clock::Instance().frames.After(1, Unguarded([callback = std::exchange(mOnConnect, {})] { callback(false); }));
}

void SocketSession::Update() {
    RunAndLogErrors([this] {
        if (IsConnected()) received.DispatchMessages();
        PauseReadingWhileFull();
        if (mChannelError != 0 && !received.HasQueued()) OnSocketErrorOccured(std::exchange(mChannelError, 0));
        if (IsConnected() && mServerTimeSync) mServerTimeSync->Update();
    });
}

void SocketSession::Send(uint16_t id, std::string body, bool isInGamePacket) {
    if (isInGamePacket) ++mLastSentPacketSerial;
    MessagePacket packet{mLastSentPacketSerial, id, std::move(body)};
    if (mChannel && !(isInGamePacket && mIsWaitingReconnect)) mChannel->Send(packet);
    if (!isInGamePacket) return;
    if (mSentPackets.size() == kMaxPacketCache) mSentPackets.pop_front();
    mSentPackets.push_back(std::move(packet));
}

void SocketSession::ResendCachedMessage(uint32_t lastReceivedByServer) {
    if (!mChannel) return;
    for (const MessagePacket& packet : mSentPackets)
        if (packet.MsgSerial > lastReceivedByServer) mChannel->Send(packet);
}

void SocketSession::OnReceive(std::string_view packets) {
    if (mServerTimeSync) mServerTimeSync->ResetTimeout();
    while (!packets.empty()) {
        MessagePacket packet = TakePacket(packets);
        if (!protocol::CreateMessage(packet.MsgId)) {
            LogError("HotfixMessageIdList not exist msgId({})", packet.MsgId);
            continue;
        }
        mLastReceivedPacketSerial = std::max(mLastReceivedPacketSerial, packet.MsgSerial);
        received.Queue(packet.MsgId, std::move(packet.MsgBody));
    }
    PauseReadingWhileFull();
}

void SocketSession::PauseReadingWhileFull() {
    if (mChannel) mChannel->PauseReading(received.IsFull());
    if (mServerTimeSync && received.IsFull()) mServerTimeSync->ResetTimeout();  // the client is slow, not the server
}

void SocketSession::OnServerKickPlayer(const protocol::KickNtfMsg& message) {
    mIsKickedByServer = true;
    OnServerKickPlayerCallback.Raise(message);
}

const std::string& SocketSession::CurrentSessionId() { return SessionId::Instance().id; }

const std::string& SocketSession::RefreshSessionId() { return SessionId::Instance().id = NewGuid(); }

std::optional<ServerClock::Reading> SocketSession::ReadClock() const {
    if (!mServerTimeSync || !mServerTimeSync->KnowsTime()) return std::nullopt;
    return Reading{mServerTimeSync->CurrentServerUtcTime(), mServerTimeSync->TimeZone()};
}
