// The connection to one game server as the game sees it: messages out, messages in, and what a reconnection needs.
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

    // What the server sends: services add their handlers here. They stay over a reconnection.
    ReceivedMessages received;

    // Cleared by Disconnect.
    Event<SocketSession&, int> OnSocketErrorCallback;  // the number of the error; silence of the server counts as one
    Event<int> OnHeartBeatWarningListener;             // milliseconds without an answer
    Event<const protocol::KickNtfMsg&> OnServerKickPlayerCallback;

    void Connect(Callback<void(bool)> callback, bool isReconnect);
    // Not fully: ready for a reconnection.
    void Disconnect(bool fullDispose);
    void Update();

    bool IsTo(const std::string& address, int port) const { return address == mAddress && port == mPort; }
    bool IsConnected() const { return mChannel && mChannel->IsConnected(); }
    bool IsConnecting() const { return mChannel && !mChannel->IsConnected(); }

    // An in-game packet gets a serial and is kept to be sent again. While a reconnection is under way it waits for
    // that; the others go out at once.
    template <class Message>
    void Send(const Message& message, bool isInGamePacket = true) {
        Send(kMessageId<Message>, message.SerializeAsString(), isInGamePacket);
    }
    void Send(uint16_t id, std::string body, bool isInGamePacket = true);

    // After the server has accepted the player again: in-game packets flow, beginning with those that it missed.
    void OnReconnected() { mIsWaitingReconnect = false; }
    void ResendCachedMessage(uint32_t lastReceivedByServer);

    bool CanReconnect() const { return mCanReconnect; }
    void SetCanReconnect(bool can) { mCanReconnect = can; }
    void SetEnableServerTimeSync(bool enable) { mEnableServerTimeSync = enable; }
    bool IsKickedByServer() const { return mIsKickedByServer; }
    bool IsWaitingReconnect() const { return mIsWaitingReconnect; }
    uint32_t LastReceivedPacketSerial() const { return mLastReceivedPacketSerial; }
    SeverTimeSync* ServerTime() { return mServerTimeSync ? &*mServerTimeSync : nullptr; }  // null before a connection
    std::optional<Reading> ReadClock() const override;

    // A socket error, or a server that has been silent for too long.
    void OnSocketErrorOccured(int number) { OnSocketErrorCallback.Raise(*this, number); }

    // One for the whole program, new with every login; it goes out with the client's data.
    static const std::string& CurrentSessionId();
    static const std::string& RefreshSessionId();

private:
    void OnConnect(bool success);
    void OnReceive(std::string_view packets);
    void PauseReadingWhileFull();
    void OnChannelError(int number) { mChannelError = number; }
    void OnServerKickPlayer(const protocol::KickNtfMsg& message);

    const std::string mAddress;
    std::string mHost;  // of the addresses behind that name, the one that has answered
    const int mPort;
    std::unique_ptr<TChannel> mChannel;
    int mChannelError = 0;  // reported when all that came before it has been handled: it may tell the reason
    Callback<void(bool)> mOnConnect;
    std::optional<SeverTimeSync> mServerTimeSync;

    std::deque<MessagePacket> mSentPackets;  // the last in-game packets, the oldest first
    uint32_t mLastSentPacketSerial = 0;
    uint32_t mLastReceivedPacketSerial = 0;

    bool mCanReconnect = false;
    bool mEnableServerTimeSync = true;
    bool mIsKickedByServer = false;
    bool mIsWaitingReconnect = false;
};
