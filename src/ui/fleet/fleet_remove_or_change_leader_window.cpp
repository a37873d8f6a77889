/*
 * Asks the player to confirm either the removal of a fleet member or the handover of the
 * leadership. SetPlayerCard fills the panel and remembers the card and the mode, and the confirm
 * button then sends the request that fits the mode. The window closes only after the server has
 * accepted it.
 */
#include "ui/fleet/fleet_remove_or_change_leader_window.h"

#include "protocol/fleet/fleet_members.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/member_item.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Remove_Panel_Transition.h"

void UIFleetRemoveOrChangeLeaderWindow::Init() {
    UIWindow::Init();
    lobby::UI_Remove_Panel& panel = *mMain->m_Remove_Panel;
    // The confirm button is left out on purpose: its handler hides the window itself, after a
    // successful answer.
    HideOnClick({panel.m_Bg->m_Button_Close, panel.m_Button_Cancel});
    panel.m_Button_Confirm->onClick.Add(this, [this] { OnConfirmButtonClick(); });
}

void UIFleetRemoveOrChangeLeaderWindow::SetPlayerCard(Card card, bool changesLeader) {
    using Panel = lobby::UI_Remove_Panel;
    Panel& panel = *mMain->m_Remove_Panel;
    const protocol::PlayerBriefInfo& player = card->CardInfo.brief();
    panel.m_c1->SetSelectedPage(changesLeader ? Panel::Page_c1::lead : Panel::Page_c1::remove);
    panel.m_UserAvatar->SetData(player);
    panel.m_PlayerName->SetText(player.role_info().name());
    panel.m_PositionIcon->SetUrl(FleetPositionIcon(player.fleet_pos()));
    // Moved only after the last use of `card`, which is null from here on. The card must not be
    // null on entry, as its brief is read above.
    mPlayerCardInfoData = std::move(card);
    mChangesLeader = changesLeader;
}

Task<> UIFleetRemoveOrChangeLeaderWindow::OnConfirmButtonClick() {
    auto& fleets = Service<FleetService>();
    // Copied before the wait, so the request doesn't depend on the card staying the same.
    const uint64_t playerId = mPlayerCardInfoData->CardInfo.brief().id();
    if (mChangesLeader) {
        // On failure the window stays open, so the player can try again or cancel.
        if (!co_await AskServer(fleets.SendFleetChangeLeaderReqMsg(playerId))) co_return;
        Toast::ShowLocId("LOC_FLEET_POSITION_CHANGE_SUCCESS");
    } else if (!co_await AskServer(fleets.SendKickFleetMemberReqMsg(playerId))) co_return;
    Hide();
}

WINDOW(UIFleetRemoveOrChangeLeaderWindow, .layer = UILayerOrder::POP, .blurred = true)
