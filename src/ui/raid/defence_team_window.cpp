/*
 * Lets the player fill and clear the slots of the raid defence team, then sends the team to the
 * server. The window edits its own list of slots, which OnShow loads afresh, so choices that
 * weren't saved are dropped at the next showing. Clicks on a slot or on a listed ship both end in
 * OnShipClick, which changes the slots and calls RefreshShips to redraw everything that depends on
 * them. PvpService stores the new team only after the server has accepted it.
 */
#include "ui/raid/defence_team_window.h"

#include <algorithm>

#include "base/entries.h"
#include "protocol/raid/raid.pb.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/hangar/ship_training_service.h"
#include "services/raid/pvp_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/common/toast.h"
#include "ui/formation/slot_card.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/lobby/UI_Raid_DefenceSlot.h"
#include "ui/lobby/UI_Raid_SetDefenceTeam_Main_Transition.h"

void UISetRaidDefenceTeamWindow::Init() {
    UIWindow::Init();
    lobby::UI_Raid_SetDefenceTeam_Main& panel = *mMain->m_Raid_SetDefenceTeam_Main;
    HideOnClick({panel.m__Bg->m_Button_Close});
    panel.m_Btn_Save->onClick.Add(this, [this] { SaveDefendFormation(); });
}

void UISetRaidDefenceTeamWindow::OnShow() {
    UIWindow::OnShow();
    mDefendFormationMembers = OwnDefenceSlots();
    ListShips();
    RefreshShips();
}

void UISetRaidDefenceTeamWindow::ListShips() {
    mMain->m_Raid_SetDefenceTeam_Main->m_Ship_List->Fill<common::UI_Button_Ship_S_Multiply_Formation>(
        Service<ShipBagService>().GetAllShip(ShipsOrderType::RARITY),
        Guard(this, &UISetRaidDefenceTeamWindow::RenderShip));
}

void UISetRaidDefenceTeamWindow::RefreshShips() {
    lobby::UI_Raid_SetDefenceTeam_Main& panel = *mMain->m_Raid_SetDefenceTeam_Main;
    panel.m_Formation->Fill<lobby::UI_Raid_DefenceSlot>(mDefendFormationMembers,
                                                        Guard(this, &UISetRaidDefenceTeamWindow::RenderSlot));
    ShowPower(*panel.m_TeamPower, PowerOfSlots(mDefendFormationMembers, protocol::BattleModePvpRaid));
    ShowAuras(mDefendFormationMembers, protocol::BattleModePvpRaid, *panel.m_AuraInfo, *panel.m_AuraInfo2);
    // RenderShip derives the selected and enabled states from the slots, so the list must be
    // refreshed after each change to them.
    panel.m_Ship_List->Refresh();
}

void UISetRaidDefenceTeamWindow::RenderSlot(lobby::UI_Raid_DefenceSlot& item, const FormationSlotModel& slot) {
    // Index counts from 0, but the player sees 1 for the first slot.
    item.m_Order->SetText(std::to_string(slot.Index + 1));
    item.m_Slot->m_c1->SetSelectedIndex(slot.IsLeader());
    item.m_Slot->m_c2->SetSelectedIndex(slot.Ship == nullptr);
    if (auto* card = ShowSlotCard(*item.m_Slot->m_Ship, slot.Ship))
        card->SetCommonItemTipsType(CommonItemTipsType::None);
    // The handler keeps its own copy of the ship pointer, because the slot is only a reference and
    // its ship may change before the click.
    item.onClick.Add(this, [this, ship = slot.Ship] {
        if (ship) OnShipClick(ship);
    });
}

void UISetRaidDefenceTeamWindow::RenderShip(common::UI_Button_Ship_S_Multiply_Formation& item, const Ship& ship) {
    item.SetCommonItemData(ship);
    item.SetCommonItemTipsType(CommonItemTipsType::None);
    item.SetStateType(ItemStateType::Normal);
    item.m_ShipButton->SetSelected(SlotOf(ship) != nullptr);
    // A ship in the team stays enabled so that it can be taken out; the others need a free slot.
    // With a full team, only its own ships can be clicked.
    item.SetEnabled(SlotOf(ship) || SlotOf(nullptr));
    item.onClick.Add(this, [this, ship] { OnShipClick(ship); });
}

FormationSlotModel* UISetRaidDefenceTeamWindow::SlotOf(const Ship& ship) {
    return FindEntry(mDefendFormationMembers, ship, &FormationSlotModel::Ship);
}

// Takes the ship by value, because the coroutine may wait for the player's answer, and a reference
// might no longer be valid when it goes on.
Task<> UISetRaidDefenceTeamWindow::OnShipClick(Ship ship) {
    if (FormationSlotModel* slot = SlotOf(ship)) slot->Ship = nullptr;
    else if (SlotOf(nullptr)) {
        // Read before the question, since the player's consent may end the training and the old
        // state would then be lost.
        const bool wasTraining = Service<ShipTrainingService>().IsTrainingShip(ship->Id());
        if (co_await PlayerTakesOutOfTraining(ship->Id())) AddSelectShip(ship);
        if (wasTraining) ListShips();
    }
    RefreshShips();
}

void UISetRaidDefenceTeamWindow::AddSelectShip(const Ship& ship) {
    TryUpdateShipPower(*ship);
    // Searches again, because the slot that was free before the question may have been filled
    // during the wait. If none is left, the ship isn't added.
    if (FormationSlotModel* empty = SlotOf(nullptr)) empty->Ship = ship;
}

Task<> UISetRaidDefenceTeamWindow::SaveDefendFormation() {
    // A copy, so that the team checked, sent and stored is the same one even if the slots change
    // while the server's answer is awaited.
    const auto team = mDefendFormationMembers;
    if (TeamOfSlots(team).empty()) co_return UIToast::ShowLocId("LOC_SET_DEFENCE_TEAM_TIPS");
    // An unchanged team is not sent, and the window just closes. If the server's answer fails, the
    // window stays open with the player's choice.
    if (PvpService::IsDefenceChanged(team)) {
        if (!co_await AskServer(Service<PvpService>().SendUpdatePvpDefenceTeamReqMsg(team))) co_return;
        Service<PvpService>().SavePvpDefenceTeam(team);
        OnDefenceTeamChange();
    }
    Hide();
}

WINDOW(UISetRaidDefenceTeamWindow, .layer = UILayerOrder::POP, .blurred = true)
