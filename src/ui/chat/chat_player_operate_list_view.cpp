/*
 * Turns the two entries of a player's menu into actions. SetPlayer stores the id and name that a
 * later click reads, so it has to run before the player can click. Both clicks hide the menu
 * before they act, and the back listener that OnShow adds just hides it.
 */
#include "ui/chat/chat_player_operate_list_view.h"

#include "config/loc.h"
#include "engine/ui/stage.h"
#include "framework/text/markup_text.h"
#include "services/chat/chat_manager.h"
#include "ui/common/UI_PlayerOperateList.h"
#include "ui/common/common_message_box.h"
#include "ui/profile/check_user_info_window.h"

void UIChatPlayerOperateListView::Init() {
    mMain->m_n28->GetChildAt(0)->onClick.Add(this, &UIChatPlayerOperateListView::OnCheckInfoClick);
    mMain->m_n28->GetChildAt(1)->onClick.Add(this, &UIChatPlayerOperateListView::OnBlockClick);
}

void UIChatPlayerOperateListView::OnShow() {
    Listen(ui::Stage::Instance().onBack, [this](bool& isTaken) {
        isTaken = true;
        SetVisible(false);
    });
}

void UIChatPlayerOperateListView::SetPlayer(const protocol::PlayerBriefInfo& player) {
    mPlayerId = player.id();
    mPlayerName = player.role_info().name();
}

void UIChatPlayerOperateListView::OnCheckInfoClick() {
    SetVisible(false);
    UICheckUserInfoWindow::ShowChatPlayerInfo(mPlayerId);
}

void UIChatPlayerOperateListView::OnBlockClick() {
    SetVisible(false);
    // The callback copies the id, so confirming blocks the player named in the box even if
    // SetPlayer has since changed mPlayerId.
    CommonMessageBoxData()
        .Set("", Loc("LOC_BLOCK_PLAYER_TIPS", Utils::EscapeMarkup(mPlayerName)),
             CommonMessageBoxType::ConfirmOkAndCancel,
             Unguarded([id = mPlayerId] { ChatManager::Instance().Server().AddBlockList(id); }))
        .Show();
}
