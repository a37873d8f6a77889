/*
 * Lets the player pick a position for one member and sends the change. SetMember must come first,
 * since it stores the member and fills the list from the authority table. On confirmation the
 * selected index leads back to a row of that table. The leader's position is handed to another
 * window, and the others are checked against their limit before the request.
 */
#include "ui/fleet/promotion_panel_window.h"

#include <algorithm>

#include "config/fleet_authority_raw.h"
#include "config/loc.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/toast.h"
#include "ui/fleet/fleet_remove_or_change_leader_window.h"
#include "ui/fleet/member_item.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_PromotionItem.h"
#include "ui/lobby/UI_PromotionPanel_Transition.h"

void UIPromotionPanelWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_PromotionPanel->m_Window->m_Button_Close});
    mMain->m_PromotionPanel->m_Button_Confirm->onClick.Add(this, [this] { OnConfirmButtonClick(); });
}

void UIPromotionPanelWindow::SetMember(const protocol::FleetMemberInfo& member,
                                       std::shared_ptr<PlayerCardInfoData> card) {
    mMemberInfo = member;
    mPlayerCardInfoData = std::move(card);
    UpdateFleetPositionList();
}

// Items are in the order of the authority table, and OnConfirmButtonClick relies on this when it
// uses the selected index to find the row.
void UIPromotionPanelWindow::UpdateFleetPositionList() {
    const auto& positions = fleet_authority_raw::GetDataList();
    ui::List& list = *mMain->m_PromotionPanel->m_list;
    list.Fill<lobby::UI_PromotionItem>(positions, [](lobby::UI_PromotionItem& item, fleet_authority_raw* const& row) {
        item.SetText(Loc(fmt::format("LOC_FLEET_POSITION_{}", row->position)));
        item.SetIcon(FleetPositionIcon(row->position));
    });
    // Preselects the member's present position, or nothing (-1) if the table does not contain it.
    const auto own = std::ranges::find(positions, mMemberInfo.pos(), &fleet_authority_raw::position);
    list.SetSelectedIndex(own == positions.end() ? -1 : static_cast<int>(own - positions.begin()));
}

Task<> UIPromotionPanelWindow::OnConfirmButtonClick() {
    const int selected = mMain->m_PromotionPanel->m_list->SelectedIndex();
    // With nothing selected the panel stays open.
    if (selected < 0) co_return;
    const fleet_authority_raw& row = *fleet_authority_raw::GetDataList()[selected];
    // The position is unchanged, so no request is needed.
    if (row.position == mMemberInfo.pos()) co_return Hide();
    if (row.position == protocol::FleetPos1) {
        // A change of leader is never sent from here; this panel closes and the next window
        // receives the player's card.
        Hide();
        co_return UIWindowManager::Instance().ShowWindow<UIFleetRemoveOrChangeLeaderWindow>(
            Unguarded([card = mPlayerCardInfoData](UIFleetRemoveOrChangeLeaderWindow* window) {
                window->SetChangeLeader(card);
            }));
    }
    auto& fleets = Service<FleetService>();
    const auto holders =
        std::ranges::count(fleets.Data().Members.member(), row.position, &protocol::FleetMemberInfo::pos);
    // A member_count of 0 means that no limit is applied. With a limit of 2, a second holder can
    // still be added, but a third is refused here without a request.
    if (row.member_count > 0 && holders >= row.member_count)
        co_return Toast::ShowLocId("LOC_FLEET_DEPUTY_COMMANDER_LIMIT");

    const auto position = static_cast<protocol::FleetPositionInfo>(row.position);
    const auto answer = co_await AskServer(fleets.SendHandleFleetPosReqMsg(mMemberInfo.player_id(), position));
    if (answer) Toast::ShowLocId("LOC_FLEET_POSITION_CHANGE_SUCCESS");
    // The panel closes whether or not the request succeeded; only the toast depends on the answer.
    Hide();
}

WINDOW(UIPromotionPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
