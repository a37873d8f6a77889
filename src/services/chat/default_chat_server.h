// The chat over a separate connection, which reconnects automatically.
#pragma once

#include "services/chat/chat_server.h"

namespace protocol {
class ChatAddressAckMsg;
class ChatBoardcastNtfMsg;
class ChatLoginAckMsg;
class JoinChatChannelAckMsg;
class SpeakNtfMsg;
}  // namespace protocol

class SocketSession;

class DefaultChatServer : public ChatServer {
public:
    static constexpr size_t kMostBroadcasts = 50;  // maximum number of broadcasts kept for channels joined later

    void Login(const protocol::PlayerLoginAckMsg& answer) override;
    void ReConnect() override;
    void Logout() override;

    void JoinChatChannel() override { JoinChatChannel(ChannelType()); }
    void JoinChatChannel(protocol::ChatChannelType channelType) override;
    void LeaveChatChannel() override {}
    void AddBlockList(uint64_t playerId) override;
    void RemoveBlockList(uint64_t playerId) override;
    bool SendTextChat(const std::string& text) override;

protected:
    virtual void RegisterMessage();
    virtual void UnregisterMessage();

private:
    // --- The connection
    void RequestChatAddress();
    void OnChatAddressAckMsg(const protocol::ChatAddressAckMsg& answer);
    void SendLoginRequest(const std::string& chatAddress);
    void OnConnected(bool success);
    void OnChatLoginAckMsg(const protocol::ChatLoginAckMsg& answer);
    void RetryUnless(std::function<bool()> hasAnswered);
    void RetryAfterPause();
    void Disconnect();
    bool IsConnectedElseWarn() const;

    // --- Messages
    void JoinLater();
    void OnJoinChatChannelAckMsg(const protocol::JoinChatChannelAckMsg& answer);
    void OnSpeakNtfMsg(const protocol::SpeakNtfMsg& speech);
    void OnChatBoardcastNtfMsg(const protocol::ChatBoardcastNtfMsg& broadcast);
    void OnAddBlockListAckMsg(const protocol::AddBlockListAckMsg& answer);
    // Returns null if the sender is blocked, or the line cannot be read.
    std::shared_ptr<const ChatMessage> LineOf(const protocol::SpeakNtfMsg& speech) const;
    ChatMessages* JoinedElseWarn(int64_t channelId);
    void OnLinesCame(int64_t channelId);

    std::unique_ptr<Tracked> mLogin;     // null while nobody is logged in
    std::unique_ptr<Tracked> mAttempt;   // owns the callbacks and timers of the current attempt to connect
    std::unique_ptr<Tracked> mHandlers;  // owns the listeners and timers of the current connection

    Ref<SocketSession> mChatSocketSession;
    std::string mChatAddress;  // host:port
    // Numbers of consecutive failures to get the chat server's address, and to connect or log in to it.
    int mRequestChatAddressTime = 0, mFailedAttempts = 0;
    bool mIsLoggedIn = false;
    int mJoinsAsked = 0, mJoinsAnswered = 0;  // how many requests to join a channel were sent, and answered
    double mPauseAfterRefusal = 0;            // seconds before the next attempt to join a channel
    bool mWillJoinLater = false;
    ChatMessages mBroadCastChatMsgList;
    std::map<int64_t, protocol::ChatChannelType> idToChannelType;  // types of the requested channels
    std::map<protocol::ChatChannelType, int64_t> channelTypeMap;   // ids of the joined channels
};
