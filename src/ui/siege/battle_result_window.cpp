/*
 * Fills the result page after a siege battle. When the window shows, the outcome, both players'
 * data and the ship records are taken from the last siege battle's info, while the ship groups
 * themselves come from the current battle. A tap on the page and the device's back button both end
 * in Back, which hands control to the stored callback once.
 */
#include "ui/siege/battle_result_window.h"

#include "battle/battle.h"
#include "battle/records/pvp_battle_infos.h"
#include "config/localized_units.h"
#include "services/battle/battle_info_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "ui/battle/UI_Battle_Result_FleetSiege.h"
#include "ui/battle/result/result_ship_cards.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_team.h"
#include "ui/siege/siege_texts.h"

namespace {

void RefreshPlayerInfo(battle::UI_UserInfo_Team& side, const protocol::PlayerBriefInfo& brief, uint64_t teamPower) {
    side.m_PlayerName->SetText(brief.role_info().name());
    side.m_TeamPower->SetText(ShortAmount(teamPower));
    side.m_IconAndLv->SetData(brief);
}

}  // namespace

void UIFleetSiegeBattleResultWindow::Init() {
    UIBattleResultWindow::Init();
    mMain->onClick.Add(this, &UIFleetSiegeBattleResultWindow::Back);
}

void UIFleetSiegeBattleResultWindow::OnShow() {
    UIBattleResultWindow::OnShow();
    const auto& info = Need(BattleInfoManager::Instance().LastFleetSiegeBattleInfo(), "attack on a tower");
    mMain->m_c1->SetSelectedPage(info.BattleResult->IsPlayerVictory ? Layout::Page_c1::victory
                                                                    : Layout::Page_c1::defeat);
    ShowSiegeRank(FleetSiegeHelper::GetFleetSiegeRank(), *mMain->m_CurrentRank, *mMain->m_rank);
    // The player's own brief comes from the siege's member list, the enemy's from the battle info,
    // which also supplies both powers.
    RefreshPlayerInfo(*mMain->m_Myself, *FindMemberOfSiege(OwnPlayerId()), info.allyInfo.TeamPower());
    RefreshPlayerInfo(*mMain->m_Enemy, info.opponentInfo.brief, info.opponentInfo.knownPower);
    const auto& statistics = info.Statistics->BattleStatisticsInfoInfo();
    SetBattleData(*mMain->m_Myteam, *Battle().PlayerShipGroup(), statistics.PlayerTeamRecords);
    SetBattleData(*mMain->m_EnemyTeam, *Battle().CurrentEnemyGroup(), statistics.EnemyTeamRecords);
}

void UIFleetSiegeBattleResultWindow::Back() {
    // The member is emptied before the call, so a second tap or back press finds null and returns
    // without hiding again.
    const Callback<void()> back = std::exchange(OnClickBack, nullptr);  // the callback may destroy the window
    if (!back) return;
    Hide();
    back();
}

WINDOW(UIFleetSiegeBattleResultWindow, .layer = UILayerOrder::POP)
