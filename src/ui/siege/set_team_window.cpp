/*
 * Edits the team for one slot of a tower and returns it through a callback. SetData shows the
 * tower's title, buffs and hints, then creates a SiegeTeamBuilder that holds the edited team and
 * calls RefreshTeam after each change. If the slot was empty on opening, a timer also runs
 * UpdateCountDown. The window ends in one of two ways that matter to the caller: CommitFunc passes
 * the team on, while an expired countdown hides the window without committing. RefreshTeam,
 * UpdateCountDown and CommitFunc all use the builder, so it must exist before they run.
 */
#include "ui/siege/set_team_window.h"

#include "config/fleet_pvp_route_raw.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "framework/time_manager.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_data.h"
#include "ui/common/toast.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Slot.h"
#include "ui/siege/UI_Component_FleetSiege_SetTeam.h"
#include "ui/siege/attributes_window.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_team.h"
#include "ui/siege/siege_texts.h"
#include "ui/siege/tower_buffs.h"
#include "ui/siege/tower_window.h"

namespace {

// The reason for refusing a used ship depends on the stage when the window gets its data. Outside
// battle and preparation the tip is empty, and the builder then refuses the ship without a
// message.
std::string TipOfUsedShip() {
    switch (StageOfSiege()) {
        case protocol::FbstBattle: return "LOC_SHIP_IS_USED";
        case protocol::FbstPrepare: return "LOC_SIEGE_SET_DEFENSE_TIP";
        default: return "";
    }
}

}  // namespace

void FleetSiegeSetTeamWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_content->m_bg->m_Button_Close});
    mMain->m_content->m_bag->m_saveButton->onClick.Add(this, &FleetSiegeSetTeamWindow::CommitFunc);
}

void FleetSiegeSetTeamWindow::SetData(std::any data) {
    mParam = std::any_cast<FleetSiegeSetTeamWindowParam>(data);
    siege::UI_Component_FleetSiege_SetTeam_Content& content = *mMain->m_content;
    // An unknown tower leaves the title as it is.
    if (const auto* tower = fleet_pvp_route_raw::GetData(mParam.towerCid))
        content.m_bg->m_title->SetText(tower->BuildingName());
    ShowBuffs(*content.m_buffList, mParam.towerCid);
    RefreshBuildingTips();

    const ShipItemList& ships = Service<ShipBagService>().GetAllShip();
    // The limit list is worked out from the player's whole bag for this tower. No lockedTip is
    // given, so the builder accepts edits in every stage.
    mBuilder.emplace(*content.m_bag->m_shipList, *content.m_sortBtn, mParam.teamList,
                     SiegeTeamRules{.usedList = ShipsThatDefendInSiege(),
                                    .limitList = GetLimitList(ships, mParam.towerCid),
                                    .usedTip = TipOfUsedShip()});
    mBuilder->onTeamChanged = Guard(this, &FleetSiegeSetTeamWindow::RefreshTeam);
    RefreshTeam();
    StartCountDown();
}

void FleetSiegeSetTeamWindow::RefreshBuildingTips() {
    const auto* tower = fleet_pvp_route_raw::GetData(mParam.towerCid);
    // A missing tower or building counts as type 0. Types 1 and 2 get the buff texts and type 3
    // the condition texts; with another type the button is hidden and both hints are empty.
    const int type = tower && tower->Building_Ref() ? tower->Building_Ref()->building_type : 0;
    const bool hasAuras = type == 1 || type == 2, hasLimits = type == 3;
    siege::UI_Component_FleetSiege_SetTeam_Content& content = *mMain->m_content;
    content.m_checkAttrButton->SetVisible(hasAuras || hasLimits);
    content.m_checkAttrButton->SetText(Loc(hasLimits ? "LOC_SIEGE_VIEW_ALL_CONDITION" : "LOC_SIEGE_VIEW_ALL_BUFF"));
    // The handler keeps its own copy of hasLimits, so the attributes window opens in the mode that
    // matches the button's label.
    content.m_checkAttrButton->onClick.Set(
        this, [hasLimits] { UIWindowManager::Instance().ShowWindow<UIFleetSiegeAttributesWindow>(hasLimits); });
    content.m_n9->SetText(hasLimits ? Loc("LOC_SIEGE_SET_CONDITION_TIP1") : "");
    content.m_n10->SetText(hasLimits  ? Loc("LOC_SIEGE_SET_CONDITION_TIP2")
                           : hasAuras ? Loc("LOC_SIEGE_SET_BUFF_TIP2")
                                      : "");
}

void FleetSiegeSetTeamWindow::RefreshTeam() {
    using Content = siege::UI_Component_FleetSiege_SetTeam_Content;
    Content& content = *mMain->m_content;
    const FormationSlots slots = SlotsOfSiegeTeam(mBuilder->Team());
    content.m_formation->Fill<lobby::UI_Formation_Slot>(slots, Guard(&*mBuilder, &SiegeTeamBuilder::RenderSlot));
    const uint32_t power = PowerOfSlots(slots, protocol::BattleModeFleetBattle);
    content.m_power->m_title->SetText(Loc("LOC_RAID_TEAM_POWER", ShortNumber(power)));
    ShowAuras(slots, protocol::BattleModeFleetBattle, *content.m_aura1, *content.m_aura2);
    // Checks the team being edited, so the page changes when the last ship leaves or the first one
    // joins.
    content.m_c_isEmpty->SetSelectedPage(HasNoShip(mBuilder->Team()) ? Content::Page_c_isEmpty::empty
                                                                     : Content::Page_c_isEmpty::team);
}

// --- Countdown of the time for which an empty slot is reserved

void FleetSiegeSetTeamWindow::StartCountDown() {
    // Checks the team passed in, not the one being edited. Adding a ship to an empty slot
    // therefore does not stop the countdown, and a slot that already had a team gets none.
    const bool isEnterEmpty = HasNoShip(mParam.teamList);
    mMain->m_content->m_bag->m_progress->SetVisible(isEnterEmpty);
    mMain->m_content->m_bag->m_countDown->SetVisible(isEnterEmpty);
    if (isEnterEmpty) Every(1000, &FleetSiegeSetTeamWindow::UpdateCountDown);
}

void FleetSiegeSetTeamWindow::UpdateCountDown() {
    constexpr int64_t kWhole = FleetSiegeData::TowerLockTimeSeconds;
    // Computed from the server's clock at each tick, so late or skipped ticks add no error. If
    // kWhole is 180 and 45 seconds have passed, left is 135 and the bar stands at 75.
    const int64_t left = mParam.cntDownStartTime + kWhole - ServerNow();
    if (left <= 0) {
        // An open training question is closed as a refusal before the windows go, so its ship is
        // not added. The return then skips the label and bar, which have no time left to show.
        mBuilder->CloseQuestion();
        auto& windows = UIWindowManager::Instance();
        windows.HideAllPopWindows(UILayerOrder::POP, {windows.GetUrl<UIFleetSiegeDefenceTowerWindow>()});
        return Toast::ShowLocId("LOC_SIEGE_PLACE_NOT_KEPT");
    }
    mMain->m_content->m_bag->m_countDown->SetText(HotfixUtils::TimeToLocString(left));
    mMain->m_content->m_bag->m_progress->SetValue(100.f * static_cast<float>(left) / static_cast<float>(kWhole));
}

void FleetSiegeSetTeamWindow::CommitFunc() {
    // A team without ships is passed on like any other, which is how a team is removed from its
    // slot.
    mParam.onCommit(mBuilder->Team());
    Hide();
}

WINDOW(FleetSiegeSetTeamWindow, .layer = UILayerOrder::POP, .blurred = true)
