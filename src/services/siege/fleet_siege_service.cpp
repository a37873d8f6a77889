/*
 * Loads the siege from the server into mData and keeps it current. Initialize gets the times
 * first; RequestDataByStage then runs the loaders that a stage needs, and each loader fills its
 * parts of the data and raises events. The notification handlers change only parts that are
 * already filled. A loader holds on to the data it started with, because DropStages or a logout
 * can replace mData during a wait, and it returns RcErr if that happened.
 */
#include "services/siege/fleet_siege_service.h"

#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_send.h"

using namespace protocol;

// The message type is taken from the handler's parameter, so a new handler needs only a line here.
void FleetSiegeService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&FleetSiegeService::OnTimeInfo);
    RegisterOnMessageReceived(&FleetSiegeService::OnAttributes);
    RegisterOnMessageReceived(&FleetSiegeService::OnDefence);
    RegisterOnMessageReceived(&FleetSiegeService::OnLocks);
    RegisterOnMessageReceived(&FleetSiegeService::OnPoints);
    RegisterOnMessageReceived(&FleetSiegeService::OnMember);
    RegisterOnMessageReceived(&FleetSiegeService::OnBeatenSlots);
    RegisterOnMessageReceived(&FleetSiegeService::OnRecord);
}

// Joining, leaving and dismissing a fleet each make the loaded stages outdated, so all three drop
// them. Initialize is not awaited, so this method returns without waiting for the times.
void FleetSiegeService::InitOnLogin(const PlayerLoginAckMsg&) {
    auto& fleets = Service<FleetService>();
    fleets.OnJoinFleetNtfMsgRsp.Add(this, &FleetSiegeService::DropStages);
    fleets.OnPlayerLeaveFleetNtfMsgRsp.Add(this, &FleetSiegeService::DropStages);
    fleets.OnFleetDismissNtfMsgRsp.Add(this, &FleetSiegeService::DropStages);
    Initialize();
}

Task<> FleetSiegeService::Initialize() {
    const auto answer = co_await SendUntilGranted<LoadFBTimeInfoAckMsg>(LoadFBTimeInfoReqMsg());
    // Nothing may wait between this line and the next: the other methods read mData->Battle
    // without a check whenever mData is set.
    mData = std::make_shared<FleetSiegeData>();
    mData->Battle = std::make_shared<FleetSiegeData::BattleData>(answer->time_info());
    // The preparing stage is not loaded here, only the stages from the match to the finish. The
    // result is ignored, so onInitialized is raised even if this loading fails.
    if (IsStageWithin(FbstMatch, FbstFinish)) co_await RequestDataByStage(mData->Battle->Stage());
    onInitialized.Raise();
}

// Drops the data of the previous season or fleet.
void FleetSiegeService::DropStages() {
    if (!mData) return;
    // A new object, rather than clearing the old one, lets a waiting loader notice the change by
    // comparing pointers. Only the times are carried over; the other parts start empty and are
    // loaded again when RequestDataByStage needs them.
    auto data = std::make_shared<FleetSiegeData>();
    data->Battle = mData->Battle;
    mData = std::move(data);
}

// Both ends are included. Without data the result is false, so the loaders need no null check of
// their own before they read mData.
bool FleetSiegeService::IsStageWithin(FleetBattleStageType first, FleetBattleStageType last) const {
    return mData && mData->Battle->Stage() >= first && mData->Battle->Stage() <= last;
}

bool FleetSiegeService::IsOwnFleet(int fleetId) const { return mData->AllyFleet->FleetProto().id() == fleetId; }

// --- Loading

Task<RetCode> FleetSiegeService::RequestDataByStage(FleetBattleStageType stage) {
    // Looks at the current mData at each use, so a part filled by an earlier loader of the same
    // call counts as present.
    const auto isAbsent = [this](auto part) { return !mData || !((*mData).*part); };
    // A first call with FbstBattle runs the prepare, match and battle loaders in this order. A
    // second one finds AllyTowerDefInfoList and AllyFleet filled and runs only the battle loader.
    // The order matters, because the match answer replaces the ally's defences from the prepare
    // answer.
    if (stage >= FbstPrepare && (stage <= FbstMatch || isAbsent(&FleetSiegeData::AllyTowerDefInfoList)))
        if (const RetCode ret = co_await RequestPrepareStageData(); ret != RcOk) co_return ret;
    if (stage >= FbstMatch && (stage == FbstMatch || isAbsent(&FleetSiegeData::AllyFleet)))
        if (const RetCode ret = co_await RequestMatchStageData(); ret != RcOk) co_return ret;
    if (stage >= FbstBattle)
        if (const RetCode ret = co_await RequestBattleStageData(); ret != RcOk) co_return ret;
    if (stage == FbstFinish || (stage > FbstFinish && isAbsent(&FleetSiegeData::AllyResult)))
        co_return co_await RequestFinishStageData();
    co_return RcOk;
}

Task<RetCode> FleetSiegeService::RequestPrepareStageData() {
    // The current stage is checked here, not the one passed to RequestDataByStage, so nothing is
    // requested if the siege is outside these stages.
    if (!IsStageWithin(FbstPrepare, FbstFinish)) co_return RcErr;
    const auto data = mData;
    const auto attributes = co_await FleetSiegeSendUntilAnswered<LoadFBPrepareStageRouteAttributeIdInfosAckMsg>(
        LoadFBPrepareStageRouteAttributeIdInfosReqMsg());
    if (const RetCode ret = CheckAnswer(attributes); ret != RcOk) co_return ret;
    // emplace() starts with an empty part, so no entry of an earlier load remains. If the second
    // request below fails, these new attributes stay.
    data->TowerAttribute.emplace().Update(attributes->route_attribute_cfg_ids());
    onLoadFBPrepareStageRouteAttributeIdInfosAckMsg.Raise();

    const auto defences = co_await FleetSiegeSendUntilAnswered<LoadFBPrepareStageRouteDefenceInfosAckMsg>(
        LoadFBPrepareStageRouteDefenceInfosReqMsg());
    if (const RetCode ret = CheckAnswer(defences); ret != RcOk) co_return ret;
    data->AllyTowerDefInfoList.emplace(defences->route_defence_infos());
    data->ExtraTeam.emplace().Update(defences->my_reserve_defence_info());
    data->TowerLockedData.emplace(defences->route_lock_infos());
    onLoadFBPrepareStageRouteDefenceInfosAckMsg.Raise();
    // If mData was replaced during a wait, the answers went into the old object. RcErr then keeps
    // RequestDataByStage from going on to the next loader.
    co_return data == mData ? RcOk : RcErr;
}

Task<RetCode> FleetSiegeService::RequestMatchStageData() {
    if (!IsStageWithin(FbstMatch, FbstFinish)) co_return RcErr;
    const auto data = mData;
    const auto answer =
        co_await FleetSiegeSendUntilAnswered<LoadFBMatchStageFleetInfoAckMsg>(LoadFBMatchStageFleetInfoReqMsg());
    if (const RetCode ret = CheckAnswer(answer); ret != RcOk) co_return ret;
    // IsOwnFleet depends on this part. Until it is filled, the notifications that name a fleet are
    // ignored, since they can't be assigned to a side.
    data->AllyFleet.emplace().proto = answer->fleet_info();
    data->OpponentFleet.emplace().proto = answer->op_fleet_info();
    data->AllyTowerDefInfoList.emplace(answer->route_defence_infos());
    data->OpponentTowerDefInfoList.emplace(answer->op_route_defence_infos());
    onLoadFBMatchStageFleetInfoAckMsg.Raise();
    co_return data == mData ? RcOk : RcErr;
}

Task<RetCode> FleetSiegeService::RequestBattleStageData() {
    if (!IsStageWithin(FbstBattle, FbstFinish)) co_return RcErr;
    const auto data = mData;
    const auto answer =
        co_await FleetSiegeSendUntilAnswered<LoadFBBattleStageFleetInfoAckMsg>(LoadFBBattleStageFleetInfoReqMsg());
    if (const RetCode ret = CheckAnswer(answer); ret != RcOk) co_return ret;
    // There is no wait between these assignments, so listeners of the event find all parts filled
    // from the same answer.
    data->AllyFleetPoint.emplace().Update(answer->fleet_info());
    data->AllyFleetMemberPoint.emplace().proto = answer->members();
    data->AllyTowerBeAtkInfoList.emplace(answer->route_be_atked_infos());
    data->AllyTowerRecord.emplace(answer->route_record_infos());
    data->OpponentFleetPoint.emplace().Update(answer->op_fleet_info());
    data->OpponentTowerBeAtkInfoList.emplace(answer->op_fleet_route_be_atked_infos());
    data->OpponentTowerRecord.emplace(answer->op_fleet_route_record_infos());
    onLoadFBBattleStageFleetInfoAckMsg.Raise();
    co_return data == mData ? RcOk : RcErr;
}

Task<RetCode> FleetSiegeService::RequestFinishStageData() {
    if (!IsStageWithin(FbstFinish, FbstFinish)) co_return RcErr;
    const auto data = mData;
    const auto answer =
        co_await FleetSiegeSendUntilAnswered<LoadFBFinishStageFleetInfoAckMsg>(LoadFBFinishStageFleetInfoReqMsg());
    if (const RetCode ret = CheckAnswer(answer); ret != RcOk) co_return ret;
    data->AllyResult.emplace().proto = answer->fleet_info();
    // Must come after the emplace() above, which makes a new AllyResult and would discard a member
    // part set earlier.
    data->AllyResult->memberProto = answer->my_info();
    data->OpponentResult.emplace().proto = answer->op_fleet_info();
    onLoadFBFinishStageFleetInfoAckMsg.Raise();
    co_return data == mData ? RcOk : RcErr;
}

// --- Notifications. They are ignored for data that is not loaded yet, because its answer will include the change.

void FleetSiegeService::OnTimeInfo(const FleetBattleTimeInfoNtfMsg& notice) {
    if (!mData) return;
    // The ids must be compared before Battle is overwritten below. If id 7 is stored, a notice
    // with id 7 changes only the times, while one with id 8 also drops the loaded stages.
    if (notice.time_info().id() != mData->Battle->Id()) DropStages();
    mData->Battle = std::make_shared<FleetSiegeData::BattleData>(notice.time_info());
    onFleetBattleTimeInfoNtfMsg.Raise();
}

void FleetSiegeService::OnAttributes(const FBPrepareStageRouteAttributeIdInfosNtfMsg& notice) {
    if (!mData || !mData->TowerAttribute) return;
    mData->TowerAttribute->Update(notice.route_attribute_cfg_ids());
    onFBPrepareStageRouteAttributeIdInfosNtfMsg.Raise();
}

void FleetSiegeService::OnDefence(const UpdateFBPrepareStageRouteDefenceInfoNtfMsg& notice) {
    if (!mData || !mData->AllyTowerDefInfoList) return;
    mData->AllyTowerDefInfoList->Update(notice.route_defence_info());
    onUpdateFBPrepareStageRouteDefenceInfoNtfMsg.Raise();
}

void FleetSiegeService::OnLocks(const UpdateFBPrepareStageRouteLockNtfMsg& notice) {
    if (!mData || !mData->TowerLockedData) return;
    mData->TowerLockedData->Update(notice.route_lock_info());
    onUpdateFBPrepareStageRouteLockNtfMsg.Raise();
}

void FleetSiegeService::OnPoints(const UpdateFBBattleStageFleetInfoNtfMsg& notice) {
    // Both sides are required, because the fleet id picks one of them only afterwards. An id other
    // than that of the own fleet counts as the opponent's.
    if (!mData || !mData->AllyFleet || !mData->AllyFleetPoint || !mData->OpponentFleetPoint) return;
    auto& points = IsOwnFleet(notice.fleet_id()) ? mData->AllyFleetPoint : mData->OpponentFleetPoint;
    points->Update(notice.fleet_info());
    onUpdateFBBattleStageFleetInfoNtfMsg.Raise();
}

// The notice is applied to the ally without comparing fleets, so AllyFleet is not required here.
void FleetSiegeService::OnMember(const UpdateFBBattleStageFleetMemberInfoNtfMsg& notice) {
    if (!mData || !mData->AllyFleetMemberPoint) return;
    mData->AllyFleetMemberPoint->Update(notice.member());
    onUpdateFBBattleStageFleetMemberInfoNtfMsg.Raise();
}

void FleetSiegeService::OnBeatenSlots(const UpdateFBBattleStageRouteBeAtkedInfoNtfMsg& notice) {
    if (!mData || !mData->AllyFleet || !mData->AllyTowerBeAtkInfoList || !mData->OpponentTowerBeAtkInfoList) return;
    auto& towers = IsOwnFleet(notice.fleet_id()) ? mData->AllyTowerBeAtkInfoList : mData->OpponentTowerBeAtkInfoList;
    towers->Update(notice.route_be_atked_info());
    onUpdateFBBattleStageRouteBeAtkedInfoNtfMsg.Raise();
}

void FleetSiegeService::OnRecord(const AddFBBattleStageFleetRouteRecordInfoNtfMsg& notice) {
    // AllyFleet is checked before the records, because IsOwnFleet reads it without a check of its
    // own.
    if (!mData || !mData->AllyFleet || !mData->AllyTowerRecord || !mData->OpponentTowerRecord) return;
    auto& records = IsOwnFleet(notice.fleet_id()) ? mData->AllyTowerRecord : mData->OpponentTowerRecord;
    records->Update(notice.record());
    onAddFBBattleStageFleetRouteRecordInfoNtfMsg.Raise();
}

// --- The lobby

bool FleetSiegeService::CheckFleetSiegeAvailiable() const {
    return Service<FleetService>().IsPlayerJoinFleet() &&
           Service<SystemUnlockService>().IsSystemUnlocked(SysFleetSiege);
}

bool FleetSiegeService::CheckFleetSiegeResultAvailiable() const {
    // The order matters: the helper is asked about rewards only if the siege is available to the
    // player.
    return CheckFleetSiegeAvailiable() && FleetSiegeHelper::HasReward() && FleetSiegeHelper::CanTakeReward();
}

SERVICE(FleetSiegeService, 99)
