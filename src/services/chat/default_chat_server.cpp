/*
 * Runs the connection to the chat server and turns its messages into the lines kept by the base
 * class. Login takes an address from the login answer or the lobby, connects, sends a chat login,
 * loads the settings and joins the channels. A failed connect, a refused login or an unanswered
 * request closes the connection and starts again after a pause. Three Tracked tokens bound the
 * life of callbacks: mLogin lasts until logout, mAttempt until the next Disconnect, and mHandlers
 * while one connection's messages are handled. Replacing a token cancels what is tied to it, so
 * new callbacks need the right one.
 */
#include "services/chat/default_chat_server.h"

#include <algorithm>

#include "base/clock.h"
#include "base/log.h"
#include "base/text.h"
#include "framework/time_manager.h"
#include "net/network_manager.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/login.pb.h"
#include "services/account/gate_address.h"
#include "services/account/login_service.h"
#include "services/chat/chat_message.h"
#include "services/player_waits.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int kLongestPause = 30;  // seconds between two attempts to connect
constexpr double kFirstPauseAfterRefusal = 10, kLongestPauseAfterRefusal = 300;
constexpr int kFirstFleetBroadcast = 100;

const UserData& Speaker() { return Service<UserService>().Data(); }

protocol::PlayerBriefInfo OwnBrief() {
    if (Speaker().PlayerCardInfo) return Speaker().PlayerCardInfo->CardInfo.brief();
    protocol::PlayerBriefInfo brief;
    brief.set_id(Speaker().UserInfo.player_id());
    *brief.mutable_icon() = Speaker().UserInfo.icon();
    *brief.mutable_role_info() = Speaker().UserInfo.role();
    return brief;
}

bool IsLobbyThere() {
    const SocketSession* lobby = NetworkManager::Instance().LobbyServer();
    return lobby && lobby->IsConnected() && !lobby->IsWaitingReconnect();
}

void KeepNewest(ChatMessages& lines, size_t count) {
    // With 203 lines and a count of 200 the first 3 go. The size is checked first, because with
    // fewer lines end() - count would lie before begin().
    if (lines.size() > count) lines.erase(lines.begin(), lines.end() - count);
}

template <class Answer>
void LogRefusal(const char* name, const Answer& answer) {
    if (answer.ret() != protocol::RcOk) LogError("{} error: {}", name, protocol::RetCode_Name(answer.ret()));
}

}  // namespace

// --- The connection

void DefaultChatServer::Login(const protocol::PlayerLoginAckMsg& answer) {
    // mLogin also serves as the flag for being logged in; a second login is ignored until Logout
    // resets it.
    if (mLogin) return LogWarning("Already login.");
    Disconnect();
    mLogin = std::make_unique<Tracked>();
    mRequestChatAddressTime = mFailedAttempts = 0;
    if (SocketSession* lobby = NetworkManager::Instance().LobbyServer())
        lobby->received.Add<protocol::ChatAddressAckMsg>(
            mLogin.get(), [this](const protocol::ChatAddressAckMsg& address) { OnChatAddressAckMsg(address); });
    mChatAddress = answer.chat_address();
    if (mChatAddress.empty()) RequestChatAddress();
    else SendLoginRequest(mChatAddress);
}

void DefaultChatServer::Logout() {
    if (!mLogin) return LogWarning("Dont need to logout.");
    Disconnect();
    // Drops the lobby handler, and makes a ReConnect that still comes return at once.
    mLogin = nullptr;
    mBroadCastChatMsgList.clear();
    OnLogout();
}

void DefaultChatServer::RequestChatAddress() {
    if (SocketSession* lobby = NetworkManager::Instance().LobbyServer()) lobby->Send(protocol::ChatAddressReqMsg());
    RetryUnless([this] { return !mChatAddress.empty(); });
}

void DefaultChatServer::OnChatAddressAckMsg(const protocol::ChatAddressAckMsg& answer) {
    if (answer.chat_address().empty()) {
        LogError("Trying to get ChatAddress failed: {}.", ++mRequestChatAddressTime);
        // Tied to mLogin and not mAttempt, so a Disconnect in between does not cancel the request.
        TimeManager::Instance().DoOnce(1000, Guard(mLogin.get(), [this] { RequestChatAddress(); }));
        return;
    }
    mRequestChatAddressTime = 0;
    mChatAddress = answer.chat_address();
    SendLoginRequest(mChatAddress);
}

void DefaultChatServer::SendLoginRequest(const std::string& chatAddress) {
    // Disconnect first, because the chat server does not support reconnections.
    Disconnect();
    const auto address = ParseGateAddress(chatAddress);
    if (!address) {
        mChatAddress.clear();  // the next attempt requests a new address
        return OnConnected(false);
    }
    // Tied to the attempt that Disconnect has just created, so the result of an earlier connect is
    // not taken for this one.
    NetworkManager::Instance().Connect(ServerType::CHAT, address->host, address->port,
                                       Guard(mAttempt.get(), [this](bool success) { OnConnected(success); }));
}

void DefaultChatServer::OnConnected(bool success) {
    if (!success) {
        // Without a connection to the lobby, this failure is expected, so don't log it.
        if (IsLobbyThere()) LogError("Connect chat server failed & Retry...");
        return RetryAfterPause();
    }
    mChatSocketSession = NetworkManager::Instance().ChatServer();
    // A channel counts as joined while it has an entry, so the old entries must go, or channels
    // would count as joined that this connection has not asked for.
    mChatMessageList.clear();
    mCacheChatMessageList.clear();
    mJoinsAsked = mJoinsAnswered = 0;
    mPauseAfterRefusal = kFirstPauseAfterRefusal;
    // The timer of JoinLater ends with the old handlers. If the flag stayed true, JoinLater would
    // return at once each time and refused channels would not be asked for again.
    mWillJoinLater = false;
    UnregisterMessage();
    RegisterMessage();
    protocol::ChatLoginReqMsg request;
    request.set_player_id(Speaker().UserInfo.player_id());
    request.set_magic_number(Service<LoginService>().LoginAuth().magic_num());
    mChatSocketSession->Send(request);
    mIsLoggedIn = false;
    RetryUnless([this] { return mIsLoggedIn; });
}

void DefaultChatServer::RegisterMessage() {
    mHandlers = std::make_unique<Tracked>();
    const auto handle = [this]<class Message>(void (DefaultChatServer::*handler)(const Message&)) {
        mChatSocketSession->received.Add<Message>(
            mHandlers.get(), [this, handler](const Message& message) { (this->*handler)(message); });
    };
    handle(&DefaultChatServer::OnChatLoginAckMsg);
    handle(&DefaultChatServer::OnSpeakNtfMsg);
    handle(&DefaultChatServer::OnJoinChatChannelAckMsg);
    handle(&DefaultChatServer::OnChatBoardcastNtfMsg);
    handle(&DefaultChatServer::OnAddBlockListAckMsg);
    mChatSocketSession->received.Add<protocol::RemoveBlockListAckMsg>(
        mHandlers.get(),
        [](const protocol::RemoveBlockListAckMsg& answer) { LogRefusal("RemoveBlockListAckMsg", answer); });
    SystemEventManager::Instance().RegisterEvent(EventType::CHAT_DISCONNECTED, mHandlers.get(),
                                                 [this](const SystemEvent&) { ReConnect(); });
}

// Besides the message handlers, this ends the watch for disconnections, the wait of JoinLater and
// the listener for the fleet, since they all use this token.
void DefaultChatServer::UnregisterMessage() { mHandlers = nullptr; }

// Loads the settings before joining a channel, because they determine the channel's language.
void DefaultChatServer::OnChatLoginAckMsg(const protocol::ChatLoginAckMsg& answer) {
    mBlockList.clear();
    LogRefusal("ChatLoginAckMsg", answer);
    if (answer.ret() != protocol::RcOk) return RetryAfterPause();
    // Reset once the login is accepted and not on connecting, so refused logins keep lengthening
    // the pause.
    mFailedAttempts = 0;
    mIsLoggedIn = true;
    mBlockList.assign(answer.back_list().black_player_id().begin(), answer.back_list().black_player_id().end());
    LoadSetting(Guard(mHandlers.get(), [this] {
        // If the fleet channel is the current one, JoinFleetChannel below already covers it;
        // joining here too would send two requests.
        if (ChannelType() != protocol::ChatChannelType_Fleet) JoinChatChannel();
        JoinFleetChannel();
        if (Speaker().FleetId() > 0 || Speaker().UserInfo.fleet_id() == 0) return;
        // The player's fleet has not been loaded yet, so join its channel later.
        Service<UserService>().OnFleetInfoUpdate.Add(mHandlers.get(), [this] {
            // The event can come more than once, so a channel that is already joined is left
            // alone.
            if (!IsChatChannelJoined(GetChannelId(protocol::ChatChannelType_Fleet))) JoinFleetChannel();
        });
    }));
}

// Reconnects if no answer arrives in time.
void DefaultChatServer::RetryUnless(std::function<bool()> hasAnswered) {
    constexpr double kPatience = 20;  // seconds to wait for the answer
    // Tied to the attempt, so a wait begun on a closed connection does not end the next one.
    Clock::Instance().real.After(kPatience, Guard(mAttempt.get(), [this, hasAnswered] {
                                     if (!hasAnswered()) RetryAfterPause();
                                 }));
}

void DefaultChatServer::RetryAfterPause() {
    // Must come first: it replaces mAttempt, so a timer set before it would be cancelled.
    Disconnect();
    // The pauses are 1, 2, 4, 8, 16 and then 30 seconds, as 1 << 5 is 32. The inner min keeps the
    // shift from overflowing after many failures.
    const int pause = std::min(kLongestPause, 1 << std::min(mFailedAttempts++, 5));
    Clock::Instance().real.After(pause, Guard(mAttempt.get(), [this] { ReConnect(); }));
}

void DefaultChatServer::ReConnect() {
    if (!mLogin) return;
    Disconnect();
    if (!IsLobbyThere()) Clock::Instance().frames.After(1, Guard(mAttempt.get(), [this] { ReConnect(); }));
    else if (mChatAddress.empty()) RequestChatAddress();
    else SendLoginRequest(mChatAddress);
}

void DefaultChatServer::Disconnect() {
    // The handlers go before the session is closed, so a CHAT_DISCONNECTED raised by the closing
    // does not lead back into ReConnect.
    UnregisterMessage();
    mAttempt = std::make_unique<Tracked>();
    mChatSocketSession = nullptr;
    NetworkManager::Instance().DisconnectSession(ServerType::CHAT);
}

bool DefaultChatServer::IsConnectedElseWarn() const {
    if (!mChatSocketSession) LogWarning("Chat server not connected or connection is not stable.");
    return mChatSocketSession != nullptr;
}

// --- Messages

void DefaultChatServer::JoinChatChannel(protocol::ChatChannelType channelType) {
    // channelTypeMap holds one channel for each type. After a change of language or fleet the
    // lines of the old one are removed here, since the id below is a new one.
    if (const auto before = channelTypeMap.extract(channelType)) mChatMessageList.erase(before.mapped());
    const int64_t channelId = GetChannelId(channelType);
    idToChannelType[channelId] = channelType;
    if (IsChatChannelJoined(channelId)) return RaiseMessageUpdate();
    if (!IsConnectedElseWarn()) return;
    protocol::JoinChatChannelReqMsg request;
    request.set_channel_id(channelId);
    request.set_player_id(Speaker().UserInfo.player_id());
    mChatSocketSession->Send(request);
    ++mJoinsAsked;
    // The requests are numbered, as answers are only counted. If two are sent and one is answered,
    // the check for number 1 passes and the one for number 2 reconnects.
    RetryUnless([this, number = mJoinsAsked] { return mJoinsAnswered >= number; });
}

void DefaultChatServer::JoinLater() {
    if (std::exchange(mWillJoinLater, true)) return;
    const auto isMissing = [this](auto type) { return !IsChatChannelJoined(GetChannelId(type)); };
    const auto join = [this, isMissing] {
        mWillJoinLater = false;
        if (isMissing(protocol::ChatChannelType_Public)) JoinChatChannel(protocol::ChatChannelType_Public);
        if (isMissing(protocol::ChatChannelType_Fleet)) JoinFleetChannel();
    };
    Clock::Instance().real.After(mPauseAfterRefusal, Guard(mHandlers.get(), join));
    // Gives waits of 10, 20, 40, 80, 160 and then 300 seconds; a new connection starts again at
    // 10.
    mPauseAfterRefusal = std::min(2 * mPauseAfterRefusal, kLongestPauseAfterRefusal);
}

void DefaultChatServer::OnJoinChatChannelAckMsg(const protocol::JoinChatChannelAckMsg& answer) {
    LogRefusal("JoinChatChannelAckMsg", answer);
    // A refusal counts as an answer too, otherwise the wait in JoinChatChannel would close a
    // working connection.
    ++mJoinsAnswered;
    if (answer.ret() != protocol::RcOk) return JoinLater();
    const auto asked = idToChannelType.find(answer.channel_id());
    // Creating the entry marks the channel as joined. It starts empty, so a repeated answer does
    // not double the history.
    ChatMessages& lines = mChatMessageList[answer.channel_id()] = {};
    if (asked != idToChannelType.end()) channelTypeMap[asked->second] = answer.channel_id();
    for (const protocol::SpeakNtfMsg& speech : answer.history())
        if (auto line = LineOf(speech)) lines.push_back(std::move(line));
    // The history is read as players' speech, so broadcasts come from the list kept here, which
    // survives reconnections.
    lines.insert(lines.end(), mBroadCastChatMsgList.begin(), mBroadCastChatMsgList.end());
    // Stable, so lines of the same second keep their order, with speech before broadcasts.
    std::ranges::stable_sort(lines, {}, &ChatMessage::Ts);
    OnLinesCame(answer.channel_id());
}

void DefaultChatServer::OnSpeakNtfMsg(const protocol::SpeakNtfMsg& speech) {
    auto line = LineOf(speech);
    ChatMessages* lines = line ? JoinedElseWarn(speech.channel_id()) : nullptr;
    if (!lines) return;
    lines->push_back(std::move(line));
    OnLinesCame(speech.channel_id());
}

void DefaultChatServer::OnChatBoardcastNtfMsg(const protocol::ChatBoardcastNtfMsg& broadcast) {
    // Type 99 would still be public, while 100 and above belong to the fleet.
    const bool isPublic = broadcast.boardcast_info().type() < kFirstFleetBroadcast;
    const int64_t channelId =
        GetChannelId(isPublic ? protocol::ChatChannelType_Public : protocol::ChatChannelType_Fleet);
    ChatMessages* lines = JoinedElseWarn(channelId);
    if (!lines) return;
    const auto line = std::make_shared<ChatMessage>();
    if (!line->InitFrom(broadcast)) return LogWarning("A broadcast tells of a ship or crew that is unknown.");
    lines->push_back(line);
    mBroadCastChatMsgList.push_back(line);
    KeepNewest(mBroadCastChatMsgList, kMostBroadcasts);
    OnLinesCame(channelId);
}

std::shared_ptr<const ChatMessage> DefaultChatServer::LineOf(const protocol::SpeakNtfMsg& speech) const {
    const auto line = std::make_shared<ChatMessage>();
    if (IsInBlockList(speech.who().id())) LogWarning("Skip blocked message.");
    else if (!line->InitFrom(speech)) LogWarning("A line of the chat cannot be read.");
    else return line;
    return nullptr;
}

ChatMessages* DefaultChatServer::JoinedElseWarn(int64_t channelId) {
    // operator[] creates a missing entry, which would mark the channel as joined, so the check
    // must come first.
    if (IsChatChannelJoined(channelId)) return &mChatMessageList[channelId];
    LogWarning("Not joined chat channel.");
    return nullptr;
}

void DefaultChatServer::OnLinesCame(int64_t channelId) {
    KeepNewest(mChatMessageList[channelId], kMostLines);
    // Listeners get the lines of the current channel only, but CHAT_RECEIVED is raised for other
    // channels too.
    if (channelId == ChannelId()) RaiseMessageUpdate();
    SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::CHAT_RECEIVED});
}

bool DefaultChatServer::SendTextChat(const std::string& text) {
    if (!IsConnectedElseWarn() || !JoinedElseWarn(ChannelId())) return false;
    protocol::SpeakNtfMsg speech;
    *speech.mutable_who() = OwnBrief();
    speech.set_channel_id(ChannelId());
    speech.set_ts(static_cast<uint32_t>(ServerNow()));
    speech.set_type(protocol::SpeakType_Txt);
    protocol::ChatMessage content;
    content.set_name(speech.who().role_info().name());
    content.set_txt(text);
    speech.set_content(content.SerializeAsString());
    mChatSocketSession->Send(speech);
    return true;
}

// --- Blocking

void DefaultChatServer::AddBlockList(uint64_t playerId) {
    if (playerId == Speaker().UserInfo.player_id()) return LogWarning("Can not add self to block list.");
    if (IsInBlockList(playerId)) return LogWarning("Player already added to block list.");
    if (!IsConnectedElseWarn()) return;
    // Blocks before the answer comes, so lines arriving in between are dropped; a refusal takes it
    // back.
    mBlockList.push_back(playerId);
    protocol::AddBlockListReqMsg request;
    request.set_black_player_id(playerId);
    mChatSocketSession->Send(request);
}

// A refusal does not name the player, so it unblocks the one who was blocked last.
void DefaultChatServer::OnAddBlockListAckMsg(const protocol::AddBlockListAckMsg& answer) {
    LogRefusal("AddBlockListAckMsg", answer);
    if (TellRefusal(answer) && !mBlockList.empty()) mBlockList.pop_back();
}

void DefaultChatServer::RemoveBlockList(uint64_t playerId) {
    // The player's later lines show at once, without waiting for the server's answer.
    std::erase(mBlockList, playerId);
    if (!IsConnectedElseWarn()) return;
    protocol::RemoveBlockListReqMsg request;
    request.set_black_player_id(playerId);
    mChatSocketSession->Send(request);
}
