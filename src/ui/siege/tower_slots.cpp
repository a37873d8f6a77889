/*
 * Builds the view data for a tower's slots and its past battles from the siege service's data, and
 * draws one battle into a row. GetSlotList makes an entry for each slot of the building, adds the
 * defending team and any attack, and then picks the button. An attacked slot counts as fallen;
 * otherwise ChooseAttack or ChooseDefence decides by stage and remaining resources. GetReportList
 * yields the same battle type from records, so ShowSiegeBattle can draw both.
 */
#include "ui/siege/tower_slots.h"

#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/UI_Component_FleetSiege_DefenceTower_Slot.h"
#include "ui/siege/siege_state.h"
#include "ui/siege/siege_texts.h"

namespace {

using ButtonState = SiegeTowerSlot::ButtonState;

// Used for the current slots only. Battle records take AsSent even for the player's own team.
CrewsOfTeam CrewsOf(uint64_t playerId) {
    return playerId == OwnPlayerId() ? CrewsOfTeam::AsInstalled : CrewsOfTeam::AsSent;
}

SiegeTeam TeamOf(uint64_t playerId, const FleetBattleTeams& team, CrewsOfTeam crews) {
    SiegeTeam result{.player = {}, .shipList = ShipsOfTeam(team, crews)};
    // Set first, so that a player who is not found in the siege still has an id by which the
    // window can request the name.
    result.player.set_id(playerId);
    if (const auto known = FindMemberOfSiege(playerId)) result.player = *known;
    return result;
}

bool IsLeft(FleetSiegeResource resource) { return GetResourceNum(resource).num > 0; }

// First and repeated attacks draw on separate resources. After one attack on this slot the button
// is ReAttack, and it is enough only if a ReAttack is left, however many attacks remain. Missing
// member points count as no earlier attack.
void ChooseAttack(SiegeTowerSlot& slot, const FleetSiegeData& data, int towerCid) {
    const bool hasAttacked = data.AllyFleetMemberPoint && data.AllyFleetMemberPoint->GetPlayerAttackedTowerTimes(
                                                              OwnPlayerId(), towerCid, slot.index) >= 1;
    if (StageOfSiege() == protocol::FbstFinish) {
        slot.buttonState = ButtonState::Active;
        slot.buttonStateEnought = true;
    } else {
        slot.buttonState = hasAttacked ? ButtonState::ReAttack : ButtonState::Attack;
        slot.buttonStateEnought = IsLeft(hasAttacked ? FleetSiegeResource::ReAttack : FleetSiegeResource::Attack);
    }
}

// In the prepare stage an empty slot gives Set, the player's own team Edit, and another member's
// team None. None still counts as enough while a defence is left, because a mate's team can be
// replaced. Edit needs no defence left.
void ChooseDefence(SiegeTowerSlot& slot) {
    const bool isOwn = slot.defenceTeam && slot.defenceTeam->player.id() == OwnPlayerId();
    const bool canPrepare = StageOfSiege() == protocol::FbstPrepare;
    slot.buttonState = !canPrepare         ? ButtonState::Active
                       : !slot.defenceTeam ? ButtonState::Set
                       : isOwn             ? ButtonState::Edit
                                           : ButtonState::None;
    slot.buttonStateEnought = !canPrepare || isOwn || IsLeft(FleetSiegeResource::Defence);
}

}  // namespace

std::vector<SiegeTowerSlot> GetSlotList(int towerCid, bool isOpponent) {
    const auto data = Service<FleetSiegeService>().Data();
    const auto* tower = fleet_pvp_route_raw::GetData(towerCid);
    if (!data || !tower || !tower->Building_Ref()) return {};
    const auto& defences = isOpponent ? data->OpponentTowerDefInfoList : data->AllyTowerDefInfoList;
    const auto& beaten = isOpponent ? data->OpponentTowerBeAtkInfoList : data->AllyTowerBeAtkInfoList;

    // A negative team_num would become a huge size, so it is raised to 0.
    std::vector<SiegeTowerSlot> slots(std::max(0, tower->Building_Ref()->team_num));
    for (int i = 0; i < std::ssize(slots); ++i) {
        SiegeTowerSlot& slot = slots[i];
        slot.index = i;
        if (const auto* defence = defences ? defences->GetDefenceInfoByTowerCidAndSlotIdx(towerCid, i) : nullptr) {
            slot.defenceTeam = TeamOf(defence->player_id(), defence->team(), CrewsOf(defence->player_id()));
            slot.defenceTeamPower = defence->total_power();
        }
        if (const auto* attack = beaten ? beaten->GetBeAttackedInfoByTowerCidAndSlotIdx(towerCid, i) : nullptr) {
            slot.attackTeam = TeamOf(attack->player_id(), attack->team(), CrewsOf(attack->player_id()));
            slot.attackTeamPower = attack->total_power();
            // An attack in this list is a success for the attackers, so at an opponent's tower the
            // player's fleet has won.
            slot.battleState = isOpponent ? SiegeBattleState::Win : SiegeBattleState::Fail;
            // buttonStateEnought stays false here, and OnClickButton ignores a click in that case.
            slot.buttonState = ButtonState::Fall;
        } else if (isOpponent) {
            ChooseAttack(slot, *data, towerCid);
        } else {
            ChooseDefence(slot);
        }
    }
    return slots;
}

std::vector<SiegeBattle> GetReportList(int towerCid, bool isOpponent) {
    const auto data = Service<FleetSiegeService>().Data();
    if (!data) return {};
    const auto& side = isOpponent ? data->OpponentTowerRecord : data->AllyTowerRecord;
    if (!side) return {};
    auto records = side->GetRecords(towerCid);
    // Sorting upwards and then reversing puts the later of two records with equal times first: 5a,
    // 7b, 7c becomes 7c, 7b, 5a. A descending stable sort would give 7b, 7c, 5a.
    std::ranges::stable_sort(records, {}, [](const auto* record) { return record->record_ts(); });
    std::ranges::reverse(records);

    std::vector<SiegeBattle> battles;
    for (const auto* record : records) {
        SiegeBattle& battle = battles.emplace_back();
        // An id of 0 means that nobody defended. defenceTeam then stays empty and the row shows
        // its empty page.
        if (record->fleet_member() != 0)
            battle.defenceTeam = TeamOf(record->fleet_member(), record->member_teams(), CrewsOfTeam::AsSent);
        battle.defenceTeamPower = record->total_power();
        battle.attackTeam = TeamOf(record->op_fleet_member(), record->op_member_teams(), CrewsOfTeam::AsSent);
        battle.attackTeamPower = record->op_total_power();
        // defence_win is about the tower's side, not the player's. If the defence held, an own
        // tower compares true with false and gives Win, and an opponent's tower compares true with
        // true and gives Fail.
        battle.battleState = record->defence_win() == isOpponent ? SiegeBattleState::Fail : SiegeBattleState::Win;
    }
    return battles;
}

void ShowSiegeBattle(siege::UI_Component_FleetSiege_DefenceTower_Slot& row, const SiegeBattle& battle) {
    using Row = siege::UI_Component_FleetSiege_DefenceTower_Slot;
    // An undefended row draws this list, so its team display is still updated.
    const ShipItemList nobody(SystemConfig::PvpFormationMaxMemberNum);
    row.m_c_is_empty->SetSelectedPage(battle.defenceTeam ? Row::Page_c_is_empty::defended
                                                         : Row::Page_c_is_empty::empty);
    row.m_c_isWin->SetSelectedIndex(static_cast<int>(battle.battleState));
    if (const auto& team = battle.defenceTeam) {
        row.m_defencePlayer->SetData(team->player);
        row.m_defencePlayerName->SetText(team->player.role_info().name());
    }
    row.m_c_defence_is_me->SetSelectedIndex(battle.defenceTeam && battle.defenceTeam->player.id() == OwnPlayerId());
    row.m_defenceTeamPower->SetText(ShortNumber(static_cast<double>(battle.defenceTeamPower)));
    ShowSmallTeam(*row.m_defenceTeam, battle.defenceTeam ? battle.defenceTeam->shipList : nobody);

    row.m_c_attack_is_me->SetSelectedIndex(battle.attackTeam && battle.attackTeam->player.id() == OwnPlayerId());
    if (!battle.attackTeam) return;
    row.m_attackPlayer->SetData(battle.attackTeam->player);
    row.m_attackPlayerName->SetText(battle.attackTeam->player.role_info().name());
    row.m_attackTeamPower->SetText(ShortNumber(static_cast<double>(battle.attackTeamPower)));
    ShowSmallTeam(*row.m_attackTeam, battle.attackTeam->shipList);
}
