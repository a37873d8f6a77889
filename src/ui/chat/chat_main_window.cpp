/*
 * Shows the public or the fleet's chat, sends messages and opens menus for players, crews and
 * ships. ChatServer owns the channel and its lines; the window keeps a copy in mChatMessages,
 * which OnCurrentChannelMessageUpdate merges and RefreshList displays. Two flags decide whether
 * the list follows new messages: dontScroll during and shortly after a touch, and mReadsBack while
 * the view is well above the end. ScrollChatListToBottom, a change of tab and closing the window
 * clear both.
 */
#include "ui/chat/chat_main_window.h"

#include <algorithm>

#include "base/trimmed.h"
#include "config/language_raw.h"
#include "config/loc.h"
#include "config/system_config.h"
#include "engine/ui/scroll_pane.h"
#include "framework/time_manager.h"
#include "net/system_event_manager.h"
#include "services/chat/chat_manager.h"
#include "services/chat/chat_message.h"
#include "services/lobby/system_unlock_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/word_filter_backstage_data.h"
#include "services/profile/own_player.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/chat/chat_block_list_window.h"
#include "ui/chat/chat_box_view.h"
#include "ui/chat/chat_lang_main_window.h"
#include "ui/chat/chat_player_operate_list_view.h"
#include "ui/chat/sys_msg_item.h"
#include "ui/common/UI_Chat_Main_Transition.h"
#include "ui/common/UI_Chat_MsgItem.h"
#include "ui/common/common_message_box.h"
#include "ui/common/toast.h"
#include "ui/crews/crew_sell_tips_window.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_info_window.h"

namespace {

constexpr int kFleetTab = 1;
constexpr int kHoldMilliseconds = 3000;
// Limits how far the window's copy may outgrow the channel while the player reads back.
constexpr size_t kMostHeldLines = 5 * ChatServer::kMostLines;

ChatServer& Chat() { return ChatManager::Instance().Server(); }
const UserData& Reader() { return Service<UserService>().Data(); }

}  // namespace

common::UI_Chat_Main& UIChatMainWindow::Main() const { return *mMain->m_Chat_Main; }

void UIChatMainWindow::Init() {
    UIWindow::Init();
    common::UI_Chat_Main& main = Main();
    HideOnClick({main.m_WindowFrame->m_Button_Close});
    main.m_TabList->onItemClick.Add(this, &UIChatMainWindow::OnTabClick);
    main.m_Button_Channel->onClick.Add(this, &UIChatMainWindow::OnLanguageClick);
    main.m_Button_BlockUser->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIChatBlockListWindow>(); });

    main.m_Button_Send->onClick.Add(this, &UIChatMainWindow::Send);
    main.m_InputBox->m_InputText->onSubmit.Add(this, &UIChatMainWindow::Send);
    main.m_InputBox->SetInputTipsStr(Loc("LOC_CHAT_MAX_CHARACTER_TIPS", SystemConfig::ChatMaxInputChar));
    main.m_InputBox->SetInputLengthLimit(SystemConfig::ChatMaxInputChar);

    main.m_MsgList->renderer = Guard(this, &UIChatMainWindow::RenderLine);
    // Chooses the row's type by IsBoardCast. RenderLine casts by the same test, so the two have to
    // change together.
    main.m_MsgList->provider = Guard(this, [this](int index) -> std::string {
        return mChatMessages[index]->IsBoardCast ? common::UI_Sys_MsgItem::kUrl : common::UI_Chat_MsgItem::kUrl;
    });
    // Captures the touch so that its end is reported here even if the finger has left the list.
    // Otherwise ReleaseScroll might not be scheduled and dontScroll would stay set.
    main.m_MsgList->onTouchBegin.Add(this, [this](ui::EventContext& context) {
        context.CaptureTouch();
        HoldScroll();
    });
    main.m_MsgList->onTouchEnd.Add(this, [this] { After(kHoldMilliseconds, &UIChatMainWindow::ReleaseScroll); });
    main.m_MsgList->GetScrollPane()->onScroll.Add(this, &UIChatMainWindow::OnScroll);

    main.onTouchBegin.Add(this, &UIChatMainWindow::OnTouchBegin);
    mChatPlayerOperateListView =
        &UIViewManager::Instance().CreateView<UIChatPlayerOperateListView>(main.m_PlayerOperateList);
    mChatPlayerOperateListView->SetParent(*this, true);
}

void UIChatMainWindow::OnShow() {
    UIWindow::OnShow();
    ui::List& tabs = *Main().m_TabList;
    tabs.GetChildAt(kFleetTab)->SetVisible(Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysFleet));
    Listen(Chat().OnCurrentChannelMessageUpdate, &UIChatMainWindow::OnCurrentChannelMessageUpdate);
    // Joining or leaving a fleet can make the current page wrong, so the selected tab is applied
    // again.
    Listen(Service<UserService>().OnFleetInfoUpdate, &UIChatMainWindow::OnTabClick);
    Listen(Chat().OnJoinChannel, [](protocol::RetCode code) {
        CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::JoinChatChannelAckMsg>(code, "LOC_ERROR");
    });
    mChatMessages = Chat().GetChatMessages(Chat().ChannelId());
    RefreshList();
    // Channel type 1 selects tab 0 and type 2 selects tab 1; max keeps type 0 on the first tab.
    tabs.SetSelectedIndex(std::max(0, Chat().ChannelType() - 1));
    OnTabClick();
    ShowLanguage();
    ScrollChatListToBottom();
    ReadMessages();
}

void UIChatMainWindow::OnHide() {
    UIWindow::OnHide();
    // Lines that arrived while the window was open count as read too.
    ReadMessages();
    dontScroll = mReadsBack = false;
}

// --- Channels

void UIChatMainWindow::OnTabClick() {
    using Page = common::UI_Chat_Main::Page_c1;
    // Comes before the switch, since ReadMessages looks at the channel that is still current,
    // which is the one being left.
    ReadMessages();
    const bool isFleet = Main().m_TabList->SelectedIndex() == kFleetTab;
    // Without a fleet only the page changes; the chat stays on its previous channel.
    if (isFleet && Reader().FleetId() < 1) return Main().m_c1->SetSelectedPage(Page::no_fleet);
    Main().m_c1->SetSelectedPage(isFleet ? Page::fleet : Page::world);
    // Cleared before the channel changes, so that the update for the new channel replaces the old
    // lines and scrolls to the end.
    dontScroll = mReadsBack = false;
    Chat().SetChannelType(isFleet ? protocol::ChatChannelType_Fleet : protocol::ChatChannelType_Public);
}

// Only the fleet's channel counts unread messages.
void UIChatMainWindow::ReadMessages() {
    if (Chat().ChannelType() != protocol::ChatChannelType_Fleet) return;
    // Stays 0 if the channel has no lines. Taking the maximum avoids relying on their order.
    uint32_t newest = 0;
    for (const auto& line : Chat().GetChatMessages(protocol::ChatChannelType_Fleet))
        newest = std::max(newest, line->Ts);
    Chat().SaveRedPoint(protocol::ChatChannelType_Fleet, newest);
    SystemEventManager::Instance().RaiseBuildinEvent({.Type = EventType::CHAT_READ, .TimeStamp = newest});
}

void UIChatMainWindow::OnLanguageClick() {
    const Callback<void(int)> change = Guard(this, [this](int language) {
        Chat().SetLangType(language);
        ShowLanguage();
        ScrollChatListToBottom();
    });
    UIWindowManager::Instance().ShowWindow<UIChatLangMainWindow>(
        Unguarded([change](UIChatLangMainWindow* window) { window->OnChangeLang = change; }));
}

void UIChatMainWindow::ShowLanguage() {
    const language_raw* row = language_raw::FindWithLangId(Chat().LangType());
    Main().m_Button_Channel->SetText(row ? row->language : "");
}

// --- The messages

// While the player reads older messages, keeps those that the channel has already dropped, so that the list doesn't
// move.
void UIChatMainWindow::OnCurrentChannelMessageUpdate(int64_t, const ChatMessages& lines) {
    const bool holds = (dontScroll || mReadsBack) && !lines.empty() && mChatMessages.size() < kMostHeldLines;
    const auto oldest = holds ? std::ranges::find(mChatMessages, lines.front()) : mChatMessages.end();
    mChatMessages.erase(oldest == mChatMessages.end() ? mChatMessages.begin() : oldest, mChatMessages.end());
    mChatMessages.insert(mChatMessages.end(), lines.begin(), lines.end());
    // Runs after the merge, so that it removes broadcasts from the held lines as well as from the
    // new ones.
    if (Chat().ChannelType() != protocol::ChatChannelType_Public)
        std::erase_if(mChatMessages, [](const auto& line) { return line->IsBoardCast; });
    RefreshList();
}

void UIChatMainWindow::RefreshList() {
    // Read before the count changes, because that can move the list and make OnScroll compute
    // mReadsBack anew.
    const bool stays = dontScroll || mReadsBack;
    Main().m_MsgList->SetItemCount(static_cast<int>(mChatMessages.size()));
    if (!stays) ScrollChatListToBottom();
}

void UIChatMainWindow::RenderLine(int index, ui::Object& item) {
    const ChatMessage& line = *mChatMessages[index];
    if (!line.IsBoardCast) return RenderSpeech(line, dynamic_cast<common::UI_Chat_MsgItem&>(item));
    auto& row = dynamic_cast<common::UI_Sys_MsgItem&>(item);
    row.SetChatMessage(line);
    row.m_RarityBg->onClick.Add(this, &UIChatMainWindow::OnCrewOrShipClick);
}

// The texts are shown as plain text, so that markup has no effect.
void UIChatMainWindow::RenderSpeech(const ChatMessage& line, common::UI_Chat_MsgItem& row) {
    row.m_Avatar->SetData(line.Player);
    // OnPlayerClick reads the player back from here and expects exactly this type.
    row.m_Avatar->data = line.Player;
    row.m_Avatar->onClick.Add(this, &UIChatMainWindow::OnPlayerClick);
    row.m_UserName->SetText(line.Content.name());
    row.m_Time->SetText(AgeText(ServerNow() - line.Ts));
    row.m_Msg->SetText(line.Content.txt());
    // Gives the bubble the same margin on both sides of the text. With the text 10 right of and 8
    // below the bubble's corner and 100 by 20 in size, the bubble becomes 120 by 36. The text has
    // to be set first, as its size is measured here.
    row.m_Bubble->SetSize(row.m_Msg->TextSize() + (row.m_Msg->Position() - row.m_Bubble->Position()) * 2.0f);
    // Never lower than designed: with a source height of 80, a bubble ending at 60 leaves 80, and
    // one ending at 100 gives 108.
    row.SetHeight(std::max(row.SourceSize().y, row.m_Bubble->Place().Bottom() + 8));
}

std::string UIChatMainWindow::AgeText(int64_t seconds) {
    // The comparisons are strict, so exactly 3600 seconds still read as 60 minutes and 3601 as one
    // hour. Ages up to 60 seconds, including negative ones, read as just now.
    if (seconds > kSecondsOfDay) return Loc("LOC_D_AGO", seconds / kSecondsOfDay);
    if (seconds > 3600) return Loc("LOC_H_AGO", seconds / 3600);
    if (seconds > 60) return Loc("LOC_M_AGO", seconds / 60);
    return Loc("LOC_JUST_MOMENT_AGO");
}

void UIChatMainWindow::ScrollChatListToBottom() {
    if (mChatMessages.empty()) return;
    const int last = static_cast<int>(mChatMessages.size()) - 1;
    Main().m_MsgList->ScrollToItem(last);
    Main().m_MsgList->ScrollToItem(last);  // a second time, because the first call determines the item's height
    // Cleared last, since the scrolling above can itself trigger OnScroll.
    dontScroll = mReadsBack = false;
}

void UIChatMainWindow::OnScroll() {
    const ui::ScrollPane& pane = *Main().m_MsgList->GetScrollPane();
    // The height of the content below the visible part. Up to a quarter of the view still counts
    // as being at the end: with content 1000 and view 400, position 500 leaves 100 and follows new
    // messages, while position 450 leaves 150 and doesn't.
    const float below = pane.ContentSize().y - pane.ViewSize().y - pane.Position().y;
    mReadsBack = below > pane.ViewSize().y / 4;
}

void UIChatMainWindow::HoldScroll() {
    // A release still pending from an earlier touch would otherwise end the hold while the finger
    // is down.
    StopTimer(&UIChatMainWindow::ReleaseScroll);
    dontScroll = true;
}

void UIChatMainWindow::Send() {
    const int64_t now = ServerNow();
    if (now - mLastChatTs <= SystemConfig::ChatIntervalTime) return Toast::ShowLocId("LOC_SEND_MSG_CD_TIPS");
    ui::Input& input = *Main().m_InputBox->m_InputText;
    // Trimming only serves this test; the text is sent with its spaces, after the word filter.
    if (Trimmed(input.GetText()).empty()) return;
    if (!Chat().SendTextChat(
            BackstageDataManager::Instance().GetData<WordFilterBackstageData>().ReplaceAll(input.GetText())))
        return Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
    // Reached only after a successful send. On failure the text stays in the box and the waiting
    // time doesn't start, so the player can try again at once.
    mLastChatTs = now;
    // Also clears both flags, so the list follows when the player's own message arrives.
    ScrollChatListToBottom();
    input.SetText("");
}

// --- Taps on messages

void UIChatMainWindow::OnPlayerClick(ui::EventContext& context) {
    const ui::Object& avatar = *context.sender;
    const auto& player = std::any_cast<const protocol::PlayerBriefInfo&>(avatar.data);
    if (IsBattleSceneOpen() || player.id() == OwnPlayerId()) return;
    // Converts the avatar's bounds to the coordinates of Main, in which the menu is placed.
    const Rect place = avatar.TransformRect(avatar.Bounds(), Main());
    ui::Object& list = *Main().m_PlayerOperateList;
    // Centres the menu vertically on the avatar: an avatar at y 200 with height 80 and a menu 200
    // high give y 140, so both have their middle at 240.
    list.SetPosition(place.Right() + 15, place.y + (place.height - list.Height()) * 0.5f);
    mChatPlayerOperateListView->SetPlayer(player);
    mChatPlayerOperateListView->TransitionShow();
}

void UIChatMainWindow::OnTouchBegin(ui::EventContext& context) {
    // A touch outside the open menu closes it; one inside has to leave it open for its buttons.
    if (mChatPlayerOperateListView->VisibleInHierarchy() && !Main().m_PlayerOperateList->Contains(context.position))
        mChatPlayerOperateListView->TransitionHide();
}

void UIChatMainWindow::OnCrewOrShipClick(ui::EventContext& context) {
    if (IsBattleSceneOpen()) return;
    const auto& info = std::any_cast<const ChatMessage::BoardcastInfo&>(context.sender->data);
    if (info.Crew) {
        UIWindowManager::Instance().ShowWindow<UICrewSellTipsWindow>(info.Crew);
    } else if (info.Ship) {
        // Copied before Hide, because info refers to data held by a row of this window.
        const auto ship = info.Ship;
        Hide();
        UIShipInfoWindow::Show(ship);
    }
}

WINDOW(UIChatMainWindow, .layer = UILayerOrder::POP, .blurred = true)
