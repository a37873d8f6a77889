/*
 * Shows the newest line of the current chat channel in a small box and opens the chat window when
 * tapped. OnShow subscribes to the channel's updates, and each update goes through
 * ShowLastChatMsg, which shows the box and starts the timer that hides it. The page of m_c1 is the
 * only record of whether the box is shown.
 */
#include "ui/chat/chat_box_view.h"

#include "scenes/lobby_scene_view.h"
#include "services/chat/chat_manager.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/chat/chat_main_window.h"
#include "ui/common/UI_Broadcast_Msgbox.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr int kShownMilliseconds = 10'000;

bool IsChatUnlocked() { return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysChat); }

}  // namespace

bool IsBattleSceneOpen() {
    const LobbySceneView* lobby = LobbySceneView::Current();
    return lobby && lobby->BattleSceneView();
}

void UIChatBoxView::Init() { mMain->onClick.Add(this, &UIChatBoxView::OnBoxClick); }

void UIChatBoxView::OnShow() {
    ChatServer& chat = ChatManager::Instance().Server();
    Listen(chat.OnCurrentChannelMessageUpdate, [this](int64_t, const ChatMessages& lines) { ShowLastChatMsg(lines); });
    // During a battle the box starts hidden instead of repeating an old message, but the listener
    // above still shows new ones.
    if (IsBattleSceneOpen()) Hide();
    else ShowLastChatMsg(chat.GetChatMessages(chat.ChannelId()));
}

void UIChatBoxView::Hide() { mMain->m_c1->SetSelectedPage(Layout::Page_c1::hidden); }

void UIChatBoxView::ShowLastChatMsg(const ChatMessages& lines) {
    // The test for empty lines also protects the call of back() below, which needs at least one
    // element.
    if (lines.empty() || !IsChatUnlocked()) return Hide();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::shown);
    After(kShownMilliseconds, &UIChatBoxView::Hide);
    mMain->m_MsgBox->SetChatMessage(*lines.back());
}

void UIChatBoxView::OnBoxClick() {
    if (IsChatUnlocked() && mMain->m_c1->SelectedPage() == Layout::Page_c1::shown)
        UIWindowManager::Instance().ShowWindow<UIChatMainWindow>();
}
