// A session with a game server: sends and receives messages, and keeps what a reconnection needs.
#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "base/event.h"
#include "framework/server_clock.h"
#include "net/messages.h"
#include "net/packet.h"
#include "net/server_time_sync.h"
#include "net/tcp_channel.h"

namespace protocol {
class KickNtfMsg;
}

class SocketSession final : public ServerClock {
public:
    SocketSession(std::string address, int port);
    ~SocketSession();

    // Handlers for the server's messages. They survive reconnections.
    ReceivedMessages received;

    // Disconnect() removes the listeners of these events.
    Event<SocketSession&, int> OnSocketErrorCallback;  // error number; also raised if the server is silent for too long
    Event<int> OnHeartBeatWarningListener;             // milliseconds without an answer
    Event<const protocol::KickNtfMsg&> OnServerKickPlayerCallback;

    void Connect(Callback<void(bool)> callback, bool isReconnect);
    // fullDispose = false keeps the session ready for a reconnection.
    void Disconnect(bool fullDispose);
    void Update();

    bool IsTo(const std::string& address, int port) const { return address == mAddress && port == mPort; }
    bool IsConnected() const { return mChannel && mChannel->IsConnected(); }
    bool IsConnecting() const { return mChannel && !mChannel->IsConnected(); }

    // In-game packets get a serial and are cached for resending. During a reconnection they wait; others are sent
    // immediately.
    template <class Message>
    void Send(const Message& message, bool isInGamePacket = true) {
        Send(kMessageId<Message>, message.SerializeAsString(), isInGamePacket);
    }
    void Send(uint16_t id, std::string body, bool isInGamePacket = true);

    // Call this when the server has accepted the player again. In-game packets are sent again, starting with those it
    // missed.
    void OnReconnected() { mIsWaitingReconnect = false; }
    void ResendCachedMessage(uint32_t lastReceivedByServer);

    bool CanReconnect() const { return mCanReconnect; }
    void SetCanReconnect(bool can) { mCanReconnect = can; }
    void SetEnableServerTimeSync(bool enable) { mEnableServerTimeSync = enable; }
    bool IsKickedByServer() const { return mIsKickedByServer; }
    bool IsWaitingReconnect() const { return mIsWaitingReconnect; }
    uint32_t LastReceivedPacketSerial() const { return mLastReceivedPacketSerial; }
    // Null before the first connection.
    SeverTimeSync* ServerTime() { return mServerTimeSync ? &*mServerTimeSync : nullptr; }
    std::optional<Reading> ReadClock() const override;

    void OnSocketErrorOccured(int number) { OnSocketErrorCallback.Raise(*this, number); }

    // Shared by the whole program, and renewed with every login.
    static const std::string& CurrentSessionId();
    static const std::string& RefreshSessionId();

private:
    void OnConnect(bool success);
    void OnReceive(std::string_view packets);
    void PauseReadingWhileFull();
    void OnChannelError(int number) { mChannelError = number; }
    void OnServerKickPlayer(const protocol::KickNtfMsg& message);

    const std::string mAddress;
    std::string mHost;  // the IP address that answered, if mAddress is a name
    const int mPort;
    std::unique_ptr<TChannel> mChannel;
    int mChannelError = 0;  // reported after all received messages, which may contain the reason
    Callback<void(bool)> mOnConnect;
    std::optional<SeverTimeSync> mServerTimeSync;

    std::deque<MessagePacket> mSentPackets;  // the latest in-game packets, oldest first
    uint32_t mLastSentPacketSerial = 0;
    uint32_t mLastReceivedPacketSerial = 0;

    bool mCanReconnect = false;
    bool mEnableServerTimeSync = true;
    bool mIsKickedByServer = false;
    bool mIsWaitingReconnect = false;
};
