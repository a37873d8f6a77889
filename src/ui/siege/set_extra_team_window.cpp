/*
 * Lets the player put together a reserve team and hands the result to a callback. SetData creates
 * a SiegeTeamBuilder on the window's bag list; from then on the builder holds the team being
 * edited, and its onTeamChanged calls RefreshTeam, which redraws formation, power and auras.
 * RefreshTeam and CommitFunc read that builder, so SetData must run before them. Outside
 * preparation the team can be viewed but not changed.
 */
#include "ui/siege/set_extra_team_window.h"

#include "services/battle/team_power.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Slot.h"
#include "ui/siege/UI_Component_FleetSiege_SetExtraTeam.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_team.h"

void FleetSiegeSetExtraTeamWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_content->m_bg->m_Button_Close});
    mMain->m_content->m_bag->m_saveButton->onClick.Add(this, &FleetSiegeSetExtraTeamWindow::CommitFunc);
    mMain->m_content->m_bag->m_progress->SetVisible(false);
    mMain->m_content->m_bag->m_countDown->SetVisible(false);
}

void FleetSiegeSetExtraTeamWindow::SetData(std::any data) {
    mParam = std::any_cast<FleetSiegeSetExtraTeamWindowParam>(data);
    const bool canEdit = StageOfSiege() == protocol::FbstPrepare;
    // The used ships include those already in the reserve. The builder drops a ship's id from the
    // list when the ship leaves the team, so it can be chosen again.
    mBuilder.emplace(*mMain->m_content->m_bag->m_shipList, *mMain->m_content->m_sortBtn, mParam.teamList,
                     SiegeTeamRules{.usedList = ShipsThatDefendInSiege(),
                                    .limitList = {},
                                    .usedTip = "LOC_SIEGE_SET_DEFENSE_TIP",
                                    .lockedTip = canEdit ? "" : "LOC_SIEGE_RESERVE_TEAM_NO_EDIT"});
    mBuilder->onTeamChanged = Guard(this, &FleetSiegeSetExtraTeamWindow::RefreshTeam);
    // The builder's constructor does not call onTeamChanged, so the first drawing is requested
    // here.
    RefreshTeam();
}

void FleetSiegeSetExtraTeamWindow::RefreshTeam() {
    siege::UI_Component_FleetSiege_SetExtraTeam_Content& content = *mMain->m_content;
    const FormationSlots slots = SlotsOfSiegeTeam(mBuilder->Team());
    content.m_formation->Fill<lobby::UI_Formation_Slot>(slots, Guard(&*mBuilder, &SiegeTeamBuilder::RenderSlot));
    ShowPower(*content.m_power, PowerOfSlots(slots, protocol::BattleModeFleetBattle));
    ShowAuras(slots, protocol::BattleModeFleetBattle, *content.m_aura1, *content.m_aura2);
}

void FleetSiegeSetExtraTeamWindow::CommitFunc() {
    // If the team is locked, TryEdit shows the reason and the window stays open without
    // committing.
    if (!mBuilder->TryEdit()) return;
    mParam.onCommit(mBuilder->Team());
    Hide();
}

WINDOW(FleetSiegeSetExtraTeamWindow, .layer = UILayerOrder::POP, .blurred = true)
