// State of the chat: lines, blocked players, language and read positions.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/event.h"
#include "protocol/chat/chat.pb.h"

struct ChatMessage;

namespace protocol {
class CommonSystemSettingSerialization;
class PlayerLoginAckMsg;
}  // namespace protocol

using ChatMessages = std::vector<std::shared_ptr<const ChatMessage>>;

class ChatServer : public Tracked {
public:
    static constexpr size_t kMostLines = 200;  // per channel; the oldest are dropped

    virtual ~ChatServer() = default;

    virtual void Init() {}
    virtual void Login(const protocol::PlayerLoginAckMsg& answer) = 0;
    virtual void ReConnect() {}
    virtual void Logout() = 0;

    // --- Channels: a public one for each language, and one for each fleet
    virtual void JoinChatChannel() = 0;
    virtual void JoinChatChannel(protocol::ChatChannelType channelType) = 0;
    virtual void LeaveChatChannel() = 0;
    void JoinFleetChannel();  // does nothing if the player has no fleet
    bool IsChatChannelJoined(int64_t channelId) const { return mChatMessageList.contains(channelId); }
    int64_t GetChannelId(protocol::ChatChannelType channelType) const;

    int64_t ChannelId() const { return mChannelId; }
    protocol::ChatChannelType ChannelType() const { return mChatChannelType; }
    void SetChannelType(protocol::ChatChannelType channelType);
    int LangType() const { return mChatLangType; }  // a SystemLanguage
    void SetLangType(int language);

    // --- Lines. All getters return the same list: copy it to keep it.
    const ChatMessages& GetChatMessages(int64_t channelId);
    const ChatMessages& GetChatMessages(protocol::ChatChannelType type) { return GetChatMessages(GetChannelId(type)); }
    Event<int64_t, const ChatMessages&> OnCurrentChannelMessageUpdate;
    Event<protocol::RetCode> OnJoinChannel;  // never raised: DefaultChatServer only logs refusals
    // Returns false if the line cannot be sent. A sent line is listed when the server sends it back.
    virtual bool SendTextChat(const std::string& text) = 0;

    // --- Blocked players, whose later lines are dropped
    virtual void AddBlockList(uint64_t playerId) = 0;
    virtual void RemoveBlockList(uint64_t playerId) = 0;
    const std::vector<uint64_t>& BlockList() const { return mBlockList; }
    bool IsInBlockList(uint64_t playerId) const;

    // --- Unread lines
    virtual int GetRedPointNum(protocol::ChatChannelType channelType);
    // Stores how far the player has read. Returns false if they have already read further.
    virtual bool SaveRedPoint(protocol::ChatChannelType channelType, uint64_t timestamp);
    void SaveSetting();

protected:
    void LoadSetting(Callback<void()> callback);
    void OnLogout();
    void UpdateChannelId() { mChannelId = GetChannelId(mChatChannelType); }
    void RaiseMessageUpdate() { OnCurrentChannelMessageUpdate.Raise(mChannelId, GetChatMessages(mChannelId)); }
    const ChatMessages& GetTmpChatMsgList(const ChatMessages* origin);

    std::map<int64_t, ChatMessages> mChatMessageList;  // lines by channel id; a channel is joined while it has an entry
    ChatMessages mCacheChatMessageList;
    std::vector<uint64_t> mBlockList;

private:
    int64_t mChannelId = 0;
    protocol::ChatChannelType mChatChannelType = protocol::ChatChannelType_Public;
    int mChatLangType = 0;
    std::shared_ptr<protocol::CommonSystemSettingSerialization> mSystemSetting;  // null until loaded
};
