/*
 * Shows one applicant's avatar, name and message with buttons to accept or refuse. The window
 * sends nothing itself: a button hides it and then runs the callback that the caller has set.
 */
#include "ui/fleet/fleet_apply_msg_window.h"

#include "services/profile/player_card_info_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ApplyMsg_Panel_Transition.h"

void UIFleetApplyMsgWindow::Init() {
    UIWindow::Init();
    lobby::UI_ApplyMsg_Panel& panel = *mMain->m_ApplyMsg_Panel;
    HideOnClick({panel.m_Bg->m_Button_Close});
    panel.m_Button_Accept->onClick.Add(this, [this] {
        Hide();
        OnAccept();
    });
    panel.m_Button_Refuse->onClick.Add(this, [this] {
        Hide();
        OnRefuse();
    });
}

// The item must have a player card, because the avatar and the name are read from it.
void UIFleetApplyMsgWindow::SetPlayer(const FleetApplyListWindowProxy::Item& item) {
    const protocol::PlayerBriefInfo& player = item.PlayerCardInfo->CardInfo.brief();
    mMain->m_ApplyMsg_Panel->m_UserAvatarWithLv->SetData(player);
    mMain->m_ApplyMsg_Panel->m_PlayerName->SetText(player.role_info().name());
    mMain->m_ApplyMsg_Panel->m_Msg->SetText(item.ApplyRecord.apply_msg());
}

WINDOW(UIFleetApplyMsgWindow, .layer = UILayerOrder::POP, .blurred = true)
