/*
 * Keeps the state of the chat apart from the connection: the current channel, the lines of joined
 * channels, and the settings with language and read positions. Changing the channel type or
 * language recomputes the channel id first, then shows the lines on hand or asks the derived class
 * to join. Lines go out through one shared copy. Until the settings are loaded, read positions
 * count as zero and cannot be saved.
 */
#include "services/chat/chat_server.h"

#include <algorithm>

#include "config/language_raw.h"
#include "config/localization_manager.h"
#include "engine/system_language.h"
#include "protocol/player/read_marks.pb.h"
#include "services/account/custom_data_service.h"
#include "services/chat/chat_message.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

using ChatSetting = protocol::CommonSystemSettingSerialization;
constexpr const char* kSettingKey = "common_sys_config";

int OwnFleetId() { return Service<UserService>().Data().FleetId(); }

// Uses the device's language only if the language table has it, otherwise the localization
// manager's.
int FirstChatLanguage() {
    const int device = GetSystemLanguage();
    return language_raw::FindWithLangId(device) ? device : LocalizationManager::Instance().SystemLanguage;
}

// The pointer leads into the setting itself, so SaveRedPoint can change the entry in place.
protocol::ChatLastView* FindLastView(ChatSetting& setting, int64_t channelId) {
    for (protocol::ChatLastView& view : *setting.mutable_chat_last_view_list())
        if (view.chat_server() == static_cast<uint64_t>(channelId)) return &view;
    return nullptr;
}

}  // namespace

// --- Channels

int64_t ChatServer::GetChannelId(protocol::ChatChannelType channelType) const {
    const bool isFleet = channelType == protocol::ChatChannelType_Fleet;
    const int64_t language = isFleet ? SystemLanguage::English : mChatLangType;
    // The language fills the bits from 48 up, the type those from 32, and the fleet's id or 1 the
    // low 32. Language 2, type 1 and low part 1 give 562954248388609. Fleet channels use a fixed
    // language, so members with different settings get the same id.
    return language << 48 | int64_t{channelType} << 32 | int64_t{isFleet ? OwnFleetId() : 1};
}

void ChatServer::SetChannelType(protocol::ChatChannelType channelType) {
    if (std::exchange(mChatChannelType, channelType) == channelType) return;
    UpdateChannelId();
    if (IsChatChannelJoined(mChannelId)) RaiseMessageUpdate();
    else JoinChatChannel();
}

void ChatServer::SetLangType(int language) {
    if (std::exchange(mChatLangType, language) == language) return;
    UpdateChannelId();
    JoinChatChannel();
    SaveSetting();
}

// Updates the channel's id first, because it may still be that of the previous fleet.
void ChatServer::JoinFleetChannel() {
    if (OwnFleetId() <= 0) return;
    UpdateChannelId();
    JoinChatChannel(protocol::ChatChannelType_Fleet);
}

// --- Lines

const ChatMessages& ChatServer::GetChatMessages(int64_t channelId) {
    const auto found = mChatMessageList.find(channelId);
    return GetTmpChatMsgList(found == mChatMessageList.end() ? nullptr : &found->second);
}

const ChatMessages& ChatServer::GetTmpChatMsgList(const ChatMessages* origin) {
    if (origin) mCacheChatMessageList = *origin;
    else mCacheChatMessageList.clear();
    return mCacheChatMessageList;
}

bool ChatServer::IsInBlockList(uint64_t playerId) const { return std::ranges::count(mBlockList, playerId) > 0; }

// --- Unread lines

int ChatServer::GetRedPointNum(protocol::ChatChannelType channelType) {
    const auto found = mChatMessageList.find(GetChannelId(channelType));
    if (found == mChatMessageList.end()) return 0;
    const protocol::ChatLastView* view = mSystemSetting ? FindLastView(*mSystemSetting, found->first) : nullptr;
    // With a stamp of 100, lines of 90, 100 and 130 seconds give 1, because the line at the stamp
    // counts as read.
    return static_cast<int>(std::ranges::count_if(found->second, [&](const auto& line) {
        return line->Ts > (view ? view->stamp() : 0) &&
               !(line->IsBoardCast && channelType == protocol::ChatChannelType_Fleet);
    }));
}

bool ChatServer::SaveRedPoint(protocol::ChatChannelType channelType, uint64_t timestamp) {
    if (!mSystemSetting) return false;
    const int64_t channelId = GetChannelId(channelType);
    protocol::ChatLastView* view = FindLastView(*mSystemSetting, channelId);
    if (view && view->stamp() >= timestamp) return false;
    if (!view) view = mSystemSetting->add_chat_last_view_list();
    view->set_chat_server(channelId);
    view->set_stamp(timestamp);
    SaveSetting();
    return true;
}

// --- The settings

void ChatServer::LoadSetting(Callback<void()> callback) {
    Service<CustomDataService>().TryGet<ChatSetting>(
        kSettingKey, Guard(this, [this, callback](std::shared_ptr<ChatSetting> setting) {
            // 0 stands for no choice yet.
            const int chosen = static_cast<int>(setting->chat_lang());
            mChatLangType = chosen != 0 ? chosen : FirstChatLanguage();
            UpdateChannelId();
            // This also sets mSystemSetting, which SaveRedPoint and GetRedPointNum need.
            SaveSetting();
            callback();
        }));
}

void ChatServer::SaveSetting() {
    // Starts from the stored settings, so fields other than the language keep what the service
    // holds.
    mSystemSetting = Service<CustomDataService>().Get<ChatSetting>(kSettingKey);
    if (!mSystemSetting) mSystemSetting = std::make_shared<ChatSetting>();
    mSystemSetting->set_chat_lang(mChatLangType);
    Service<CustomDataService>().Set(kSettingKey, mSystemSetting);
    Service<CustomDataService>().Save();
}

// The language and channel id stay, because LoadSetting sets both again after the next login.
void ChatServer::OnLogout() {
    mChatChannelType = protocol::ChatChannelType_Public;
    mCacheChatMessageList.clear();
    mChatMessageList.clear();
    mBlockList.clear();
    mSystemSetting = nullptr;
}
