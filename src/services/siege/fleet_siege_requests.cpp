// Requests of a member in a siege: defending, attacking and claiming. Accepted ones update Data().
#include "base/entries.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/fleet_siege_backstage_data.h"
#include "services/profile/own_player.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_send.h"

using namespace protocol;

namespace {

using SlotDefence = FleetTowerDefInfoListData::Slot;
using SlotDefences = google::protobuf::RepeatedPtrField<SlotDefence>;

// Adds an entry for each ship and returns the sum of their powers. Empty positions are skipped,
// but idx keeps the position in the team: ships of power 100 and 50 at positions 0 and 2 give
// entries with idx 0 and 2 and the sum 150.
template <class Request>
uint32_t AddTeam(Request& request, const ShipItemList& team) {
    uint32_t power = 0;
    for (uint32_t i = 0; i < team.size(); ++i) {
        if (!team[i]) continue;
        BattleTeamInfo& entry = *request.add_team();
        entry.set_idx(i);
        entry.set_ship_id(team[i]->Id());
        entry.set_power(team[i]->TotalPowerInt());
        power += entry.power();
    }
    return power;
}

// Creates an empty entry for a tower that is not in the list yet, so the caller can edit its slots
// without a null check. The result refers to the list inside towers, so edits change the stored
// data directly.
SlotDefences& DefencesOf(FleetTowerDefInfoListData& towers, int towerCid) {
    if (!towers.GetTowerData(towerCid)) {
        FleetRouteDefenceInfo tower;
        tower.set_route_cfg_id(static_cast<uint32_t>(towerCid));
        towers.Update(tower);
    }
    return *towers.GetTowerData(towerCid)->mutable_building_defence()->mutable_infos();
}

FleetBattleAtkStartReqMsg AttackOn(int towerCid, int slot, const ShipItemList& team, bool reAttack) {
    FleetBattleAtkStartReqMsg request;
    request.set_route_cfg_id(static_cast<uint32_t>(towerCid));
    request.set_slot(static_cast<uint32_t>(slot));
    request.set_rebattle(reAttack);
    request.set_total_power(AddTeam(request, team));
    return request;
}

}  // namespace

// --- Defending

Task<RetCode> FleetSiegeService::RequestSetDefenceTeam(int towerCid, int slot, ShipItemList team) {
    // A ship that is not in the bag is set to null instead of being removed, so the ships after it
    // keep their positions. The power is refreshed here because AddTeam reads it below.
    ShipItemList owned = team;
    for (auto& ship : owned) {
        if (ship && !Service<ShipBagService>().IsExist(ship->Id())) ship = nullptr;
        if (ship) TryUpdateShipPower(*ship);
    }
    SetFleetBattleDefenceReqMsg request;
    request.set_route_cfg_id(static_cast<uint32_t>(towerCid));
    request.set_slot(static_cast<uint32_t>(slot));
    AddTeam(request, owned);
    request.set_total_power(PowerOfTeam(team, BattleModeFleetBattle));
    // Held across the wait, because a logout or a change of fleet can replace mData meanwhile. The
    // update below then goes to the data for which the request was made, and not to that of
    // another fleet.
    const auto data = mData;
    const auto answer = co_await FleetSiegeSend<SetFleetBattleDefenceAckMsg>(request);
    // If another member has taken the slot, the calling window tells the player, so don't show an error here.
    const bool isTaken = answer && answer->ret() == RcFbbuildingSlot;
    const RetCode ret = isTaken ? CheckAnswer(answer) : TellAndCheck(answer);
    // An accepted request still returns RcOk if the defences are not loaded. There is just no
    // stored list to update.
    if (ret != RcOk || !data || !data->AllyTowerDefInfoList) co_return ret;

    SlotDefence defence;
    defence.set_slot(static_cast<uint32_t>(slot));
    defence.set_player_id(OwnPlayerId());
    *defence.mutable_team() = FleetSiegeHelper::TeamDataToProto(team);
    defence.set_total_power(PowerOfTeam(team, BattleModeFleetBattle));
    PutEntry(DefencesOf(*data->AllyTowerDefInfoList, towerCid), &SlotDefence::slot, defence);
    co_return ret;
}

// Sends the same message as RequestSetDefenceTeam, but without a team and total power. Afterwards
// the slot's entry is removed instead of being kept with an empty team, because
// GetDeployedDefenceTeamCount counts entries.
Task<RetCode> FleetSiegeService::RequestDismissDefenceTeam(int towerCid, int slot) {
    SetFleetBattleDefenceReqMsg request;
    request.set_route_cfg_id(static_cast<uint32_t>(towerCid));
    request.set_slot(static_cast<uint32_t>(slot));
    const auto data = mData;
    const RetCode ret = TellAndCheck(co_await FleetSiegeSend<SetFleetBattleDefenceAckMsg>(request));
    if (ret != RcOk || !data || !data->AllyTowerDefInfoList) co_return ret;
    EraseEntriesIf(DefencesOf(*data->AllyTowerDefInfoList, towerCid),
                   [=](const SlotDefence& one) { return one.slot() == static_cast<uint32_t>(slot); });
    co_return ret;
}

// The reserve team belongs to no tower or slot, so the message names neither.
Task<RetCode> FleetSiegeService::RequestSetExtraTeam(ShipItemList team) {
    SetFleetBattleReserveDefenceReqMsg request;
    AddTeam(request, team);
    request.set_total_power(PowerOfTeam(team, BattleModeFleetBattle));
    const auto data = mData;
    const RetCode ret = TellAndCheck(co_await FleetSiegeSend<SetFleetBattleReserveDefenceAckMsg>(request));
    if (ret != RcOk || !data || !data->ExtraTeam) co_return ret;

    FleetBattlePrepareStagePlayerReserveDefenceInfo reserve;
    reserve.set_player_id(OwnPlayerId());
    *reserve.mutable_team() = FleetSiegeHelper::TeamDataToProto(team);
    reserve.set_total_power(PowerOfTeam(team, BattleModeFleetBattle));
    data->ExtraTeam->Update(reserve);
    co_return ret;
}

Task<RetCode> FleetSiegeService::RequestLockTowerSlot(int towerCid, int slot, bool isLock) {
    LockFleetBattleRouteSlotReqMsg request;
    request.set_route_cfg_id(static_cast<uint32_t>(towerCid));
    request.set_slot(static_cast<uint32_t>(slot));
    request.set_is_lock(isLock);
    const auto data = mData;
    const RetCode ret = CheckAnswer(co_await FleetSiegeSend<LockFleetBattleRouteSlotAckMsg>(request));
    // Only a granted lock is stored. After an accepted release the stored lock stays until OnLocks
    // updates it or FindLiveLock finds it expired.
    if (ret == RcOk && isLock && data && data->TowerLockedData)
        data->TowerLockedData->SetLocked(OwnPlayerId(), towerCid, slot);
    co_return ret;
}

// --- Attacking

Task<RetCode> FleetSiegeService::RequestTakeoverTower(int towerCid, int slot, ShipItemList team, bool reAttack) {
    // A refused start must not be followed by a report, so each step runs only if the one before
    // was accepted. The battle is reported as won right after its start, without a fight in
    // between.
    if (const RetCode ret = co_await RequestStartBattle(towerCid, slot, team, reAttack); ret != RcOk) co_return ret;
    if (const RetCode ret = co_await RequestFinishBattle(true); ret != RcOk) co_return ret;
    // mData is read anew, since it may have been replaced or set to null during the waits. The
    // result of this reload is ignored, because the victory has already been accepted.
    if (mData) co_await RequestDataByStage(mData->Battle->Stage());
    co_return RcOk;
}

Task<RetCode> FleetSiegeService::RequestStartBattle(int towerCid, int slot, ShipItemList team, bool reAttack) {
    co_return TellAndCheck(
        co_await FleetSiegeSend<FleetBattleAtkStartAckMsg>(AttackOn(towerCid, slot, team, reAttack)));
}

Task<RetCode> FleetSiegeService::RequestFinishBattle(bool isWin) {
    FleetBattleAtkFinishReqMsg request;
    request.set_win(isWin);
    // Set before the wait, so that IsReportingBattle() is true while the report is being repeated.
    // It is cleared afterwards whatever the answer says.
    mIsReportingBattle = true;
    // Repeat the report until it is answered, because a lost report would cost the player the victory. The next battle
    // must wait until then, because the report contains no battle id.
    const auto answer = co_await FleetSiegeSendUntilAnswered<FleetBattleAtkFinishAckMsg>(request);
    mIsReportingBattle = false;
    co_return TellAndCheck(answer);
}

// --- Claiming

Task<RetCode> FleetSiegeService::RequestTakeTaskReward(int taskCid) {
    FleetBattleTakeTaskRewardReqMsg request;
    request.set_task_id(static_cast<uint32_t>(taskCid));
    const auto data = mData;
    const RetCode ret = TellAndCheck(co_await FleetSiegeSend<FleetBattleTakeTaskRewardAckMsg>(request));
    if (ret != RcOk || !data || !data->AllyFleetMemberPoint) co_return ret;
    // The stored task is changed in place, so windows see the reward as taken without loading
    // again. The event is raised even if the player has no entry here.
    if (auto* member = data->AllyFleetMemberPoint->GetPlayerPointDataByPlayerId(OwnPlayerId()))
        for (CommonTaskDetail& task : *member->mutable_tasks())
            if (task.task_base().task_id() == request.task_id()) task.set_is_awarded(true);
    onLoadFBFinishStageFleetInfoAckMsg.Raise();
    co_return ret;
}

// The server is told the needed points and not pointCid: a row with need_points 500 sends 500, and
// the same 500 is then passed to AllyResult. The row is looked up before anything is sent.
Task<RetCode> FleetSiegeService::RequestTakePointReward(int pointCid) {
    const auto& rewards = BackstageDataManager::Instance().GetData<FleetSiegePointBackstageData>();
    const int needPoints = Need(rewards.GetConfig(pointCid), "reward of the siege").need_points;
    FleetBattleTakePointRewardReqMsg request;
    request.set_need_points(static_cast<uint32_t>(needPoints));
    const auto data = mData;
    const RetCode ret = TellAndCheck(co_await FleetSiegeSend<FleetBattleTakePointRewardAckMsg>(request));
    if (ret != RcOk || !data || !data->AllyResult) co_return ret;
    data->AllyResult->TakePoint(needPoints);
    onLoadFBFinishStageFleetInfoAckMsg.Raise();
    co_return ret;
}
