/*
 * Lets the player build a team against one slot of a tower and then either captures the slot or
 * starts a battle. SetData must come first: it stores the target in mParam and creates mBuilder,
 * which the other methods read. Changes to the team come back through onTeamChanged and redraw the
 * player's side, while the enemy's side is drawn once per target. The battle button leads to
 * TakeOver for an undefended slot and to StartBattle otherwise, and both close the window when
 * their request is done.
 */
#include "ui/siege/battle_formation_window.h"

#include <set>

#include "battle/records/pvp_battle_infos.h"
#include "config/loc.h"
#include "config/system_config.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/common/player_agrees.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/formation/slot_card.h"
#include "ui/formation/team_summary.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Formation_Main.h"
#include "ui/siege/UI_Component_FleetSiege_Battle.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_team.h"
#include "ui/siege/siege_texts.h"
#include "ui/siege/tower_buffs.h"

namespace {

std::vector<int> ShipsThatHaveWon() {
    // Without siege data or a list of attacks, no ship counts as used.
    const auto& data = Service<FleetSiegeService>().Data();
    return data && data->OpponentTowerBeAtkInfoList
               ? data->OpponentTowerBeAtkInfoList->GetBeAttackedShipsIdByPlayer(OwnPlayerId())
               : std::vector<int>();
}

void ShowShortPower(lobby::UI_TeamPower& label, uint64_t power) {
    label.m_title->SetText(Loc("LOC_RAID_TEAM_POWER", ShortNumber(static_cast<double>(power))));
}

}  // namespace

void UIFleetSiegeBattleFormationWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_backButton});
    lobby::UI_Formation_Main& formation = *mMain->m_Formation;
    formation.m_Btn_Team_Setting->SetVisible(false);
    formation.m_Formation_Main_Transition_Bottom->m_Btn_Multi_Battle->SetVisible(false);
    formation.m_Formation_Main_Transition_Bottom->m_Btn_Battle->onClick.Add(this, [this] { BattleButtonClickFunc(); });
}

void UIFleetSiegeBattleFormationWindow::SetData(std::any data) {
    mParam = std::any_cast<UIFleetSiegeBattleFormationWindowParam>(data);
    ShowBuffs(*mMain->m_fleetSiegeBuff, mParam.towerCid);

    lobby::UI_Formation_Main& formation = *mMain->m_Formation;
    const ShipItemList& ships = Service<ShipBagService>().GetAllShip();
    // Each target starts with a new builder and a team of empty positions. The rules exclude ships
    // that are already used and those that this tower's limitations rule out.
    mBuilder.emplace(*formation.m_Formation_Main_Transition_Bottom->m_Ship_List, *formation.m_Button_Order,
                     ShipItemList(SystemConfig::PvpFormationMaxMemberNum),
                     SiegeTeamRules{.usedList = ShipsThatHaveWon(),
                                    .limitList = GetLimitList(ships, mParam.towerCid),
                                    .usedTip = "LOC_SHIP_IS_USED"});
    // Belongs to the new builder, so it has to be set again after each emplace. RefreshTeam also
    // reads mBuilder and cannot run before it exists.
    mBuilder->onTeamChanged = Guard(this, &UIFleetSiegeBattleFormationWindow::RefreshTeam);
    RefreshEnemy();
    RefreshTeam();
    RefreshBattleButton();
    mResBar.emplace(*mMain->m_resBarList);
}

// --- Display

void UIFleetSiegeBattleFormationWindow::RefreshEnemy() {
    lobby::UI_Formation_Main& formation = *mMain->m_Formation;
    const FormationSlots slots = SlotsOfSiegeTeam(mParam.opponentTeam);
    formation.m_Formation_Enemy->m_c1->SetSelectedIndex(5);
    // The children are named from 1 while slots count from 0, so the slot with index 0 goes to the
    // child "1". Slots without such a child are skipped.
    for (const FormationSlotModel& slot : slots)
        if (auto* loader =
                dynamic_cast<ui::Loader*>(formation.m_Formation_Enemy->GetChild(std::to_string(slot.Index + 1)))) {
            ShowSlotCard(*loader, slot.Ship);
            loader->SetTouchable(false);
        }
    // An undefended slot shows the m_nobody element in place of the enemy's auras and power.
    const bool isFree = HasNoShip(mParam.opponentTeam);
    mMain->m_nobody->SetVisible(isFree);
    formation.m_AuraList_Enemy->SetVisible(!isFree);
    formation.m_EnemyTeamPower->SetVisible(!isFree);
    ShowShortPower(*formation.m_EnemyTeamPower, mParam.opponentTeamPower);
    ShowAuras(slots, protocol::BattleModeFleetBattle, *formation.m_AuraList_Enemy, *formation.m_AuraList_Enemy2);
}

void UIFleetSiegeBattleFormationWindow::RefreshTeam() {
    lobby::UI_Formation_Main& formation = *mMain->m_Formation;
    const FormationSlots slots = SlotsOfSiegeTeam(mBuilder->Team());
    for (const FormationSlotModel& slot : slots)
        if (auto* view = dynamic_cast<lobby::UI_Formation_Slot*>(
                formation.m_Formation_MyTeam->GetChild(std::to_string(slot.Index + 1))))
            mBuilder->RenderSlot(*view, slot);
    // The player's power is calculated from the slots at each change, while the enemy's comes
    // ready with mParam.
    ShowShortPower(*formation.m_MyTeamPower, PowerOfSlots(slots, protocol::BattleModeFleetBattle));
    ShowAuras(slots, protocol::BattleModeFleetBattle, *formation.m_AuraList_MyTeam, *formation.m_AuraList_MyTeam2);
}

void UIFleetSiegeBattleFormationWindow::RefreshBattleButton() {
    auto& button = *mMain->m_Formation->m_Formation_Main_Transition_Bottom->m_Btn_Battle;
    button.m_currencyIcon->SetUrl(mParam.isReAttack ? "ui://Siege/yellow_coin" : "ui://Siege/red_coin");
    button.m_Text_Amount->SetText("1");
    button.SetText(Loc(mParam.isReAttack ? "LOC_SIEGE_BUTTON_REMATCH" : "LOC_SIEGE_BUTTON_ATTACK"));
}

// --- The attack

Task<> UIFleetSiegeBattleFormationWindow::BattleButtonClickFunc() {
    if (HasNoShip(mBuilder->Team())) co_return Toast::ShowLocId("LOC_TEAM_IS_EMPTY");
    // An empty enemy team counts as undefended even if a player id is set. The own team is checked
    // before this, as capturing needs ships too.
    if (mParam.opponentPlayerId == 0 || HasNoShip(mParam.opponentTeam)) co_return co_await TakeOver();
    // The player is asked only if the flagship has no unlocked aura, and only before a real
    // battle. Refusing leaves the window open with the team as it is.
    if (!IsCaptainHasHalo() && !co_await PlayerAgrees("LOC_NO_AURA_DESC", "LOC_NO_AURA_TITLE")) co_return;
    co_await StartBattle();
}

Task<> UIFleetSiegeBattleFormationWindow::TakeOver() {
    // Lives until the coroutine ends, so it covers the whole request.
    const BusyIndicator busy;
    co_await Service<FleetSiegeService>().RequestTakeoverTower(mParam.towerCid, mParam.slot, mBuilder->Team(),
                                                               mParam.isReAttack);
    Hide();
}

Task<> UIFleetSiegeBattleFormationWindow::StartBattle() {
    // The ships of both sides are fetched before the request, so that no download stands between
    // the server's consent and the battle.
    co_await TryDemandDownload();
    const BusyIndicator busy;
    // The copy makes sure that the battle uses the same team as the request, even if the builder
    // changes during the wait.
    const ShipItemList team = mBuilder->Team();
    const protocol::RetCode ret =
        co_await Service<FleetSiegeService>().RequestStartBattle(mParam.towerCid, mParam.slot, team, mParam.isReAttack);
    // If the server refuses, no battle starts, but the window still closes below.
    if (ret == protocol::RcOk) {
        FleetSiegeOpponentInfo opponent;
        opponent.shipList = mParam.opponentTeam;
        opponent.crewInfosList = GetCrewInfos();
        opponent.playerId = mParam.opponentPlayerId;
        // If the opponent is not found among the members of the siege, the brief keeps its default
        // values, and the name below is taken from those.
        if (const auto brief = FindMemberOfSiege(mParam.opponentPlayerId)) opponent.brief = *brief;
        opponent.playerName = opponent.brief.role_info().name();
        opponent.knownPower = mParam.opponentTeamPower;
        FleetSiegeAllyInfo ally;
        ally.shipList = team;
        BattleInfoManager::Instance().StartFleetSiegeBattle(mParam.towerCid, mParam.slot, opponent, ally);
    }
    Hide();
}

Task<> UIFleetSiegeBattleFormationWindow::TryDemandDownload() {
    // A set, so that a kind of ship that occurs several times or on both sides is requested once.
    std::set<int> kinds;
    for (const ShipItemList& team : {mBuilder->Team(), mParam.opponentTeam})
        for (const auto& ship : team)
            if (ship) kinds.insert(ship->ShipCfgId());
    const std::vector<int> ids(kinds.begin(), kinds.end());
    // The lambda refers to ids, which stays alive because this coroutine waits here until done is
    // called.
    co_await WaitFor([&](auto done) { FetchShips(ids, done); });
}

bool UIFleetSiegeBattleFormationWindow::IsCaptainHasHalo() const {
    // The first position is the flagship's. If it is free the answer is false, even if other ships
    // have auras. The team must have at least one position, or front would be undefined.
    const auto& flagship = mBuilder->Team().front();
    return flagship && std::ranges::any_of(flagship->Skills(), &ShipSkillData::IsUnlockedAuraSkill);
}

std::vector<std::vector<protocol::CrewInfo>> UIFleetSiegeBattleFormationWindow::GetCrewInfos() const {
    // One entry for each position, so that the indices match those of the enemy team. Free
    // positions, and ships without crew data, keep an empty list.
    std::vector<std::vector<protocol::CrewInfo>> crews(mParam.opponentTeam.size());
    const auto& data = Service<FleetSiegeService>().Data();
    if (!data || !data->OpponentTowerDefInfoList) return crews;
    for (size_t i = 0; i < crews.size(); ++i)
        if (const auto& ship = mParam.opponentTeam[i])
            crews[i] =
                data->OpponentTowerDefInfoList
                    ->GetCrewInfosByTowerCidAndSlotIdx(mParam.towerCid, mParam.slot, static_cast<int>(ship->Id()))
                    .value_or(std::vector<protocol::CrewInfo>());
    return crews;
}

WINDOW(UIFleetSiegeBattleFormationWindow, .layer = UILayerOrder::POP)
