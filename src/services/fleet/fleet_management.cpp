// Managing a fleet: positions, leadership, settings, dismissal and check-in.
#include "config/system_config.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "framework/text/name_rules.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "protocol/fleet/fleet_settings.pb.h"
#include "services/fleet/fleet_service.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int64_t kCheckInCoolDown = 3'600'000;  // milliseconds

PreferenceGroup& Stamps() { return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::OTHER_TIMESTAMP); }

// The key ends in the player's id, so accounts that share a device each keep their own check-in
// time.
std::string CheckInKey() {
    return fmt::format("{}{}", GlobalDefine::FLEET_CHECK_IN_STAMP, Service<UserService>().Data().UserInfo.player_id());
}

}  // namespace

void FleetService::RegisterManagementMessages() {
    PassOn(OnHandleFleetPosAckMsgRsp);
    RegisterOnMessageReceived(&FleetService::OnPlayerFleetPosChgNtfMsg);
    PassOn(OnFleetChangeLeaderAckMsgRsp);
    RegisterOnMessageReceived(&FleetService::OnFleetDismissAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetCancelDismissAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetDismissNtfMsg);
    RegisterOnMessageReceived(&FleetService::OnChangeFleetNameAckMsg);
    RegisterOnMessageReceived(&FleetService::OnChangeFleetTagAckMsg);
    RegisterOnMessageReceived(&FleetService::OnChangeFleetSettingAckMsg);
    RegisterOnMessageReceived(&FleetService::OnChangeFleetIconSettingAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetMemberCanCheckinAckMsg);
    RegisterOnMessageReceived(&FleetService::OnFleetMemberCheckinAckMsg);
    PassOn(OnFleetActivityStarsRewardAckMsgRsp);
}

// Raises the event only after the fleet has been reloaded, so that listeners read the new name or
// settings instead of the cached ones. The answer is taken by value, because the handler that
// received it by reference may have returned before the reload ends. A refused answer is raised
// without a reload, and a reload that brings no answer does not hold the event back.
template <class Answer>
Task<> FleetService::TellWithNewestFleet(Answer answer, Event<const Answer&> FleetService::*event) {
    if (answer.ret() == protocol::RcOk) co_await GetFleetInfo(OwnFleetId(), true);
    (this->*event).Raise(answer);
}

// --- Positions

Reply<protocol::HandleFleetPosAckMsg> FleetService::SendHandleFleetPosReqMsg(uint64_t playerId,
                                                                             protocol::FleetPositionInfo pos) {
    protocol::HandleFleetPosReqMsg request;
    request.set_member_id(playerId);
    request.set_new_pos(pos);
    return Send<protocol::HandleFleetPosAckMsg>(request);
}

Reply<protocol::FleetChangeLeaderAckMsg> FleetService::SendFleetChangeLeaderReqMsg(uint64_t playerId) {
    protocol::FleetChangeLeaderReqMsg request;
    request.set_member_id(playerId);
    return Send<protocol::FleetChangeLeaderAckMsg>(request);
}

// Leadership is concerned if FleetPos1 is either the old or the new position; the event then waits
// for a reload in TellOfNewLeader. Any other change is raised at once, before the new position is
// stored, and an unchanged position raises nothing. The old position has to be read ahead of
// SetOwnFleet, which overwrites it.
void FleetService::OnPlayerFleetPosChgNtfMsg(const protocol::PlayerFleetPosChgNtfMsg& notice) {
    if (!IsPlayerJoinFleet()) return;
    const int before = OwnPosition();
    if (before == protocol::FleetPos1 || notice.pos() == protocol::FleetPos1) {
        if (before != notice.pos()) TellOfNewLeader(notice);
    } else if (before != notice.pos()) OnPlayerFleetPosChgNtfMsgRsp.Raise(notice);
    // Changes a copy and stores it through SetOwnFleet, so that UserService learns of the position
    // too.
    protocol::FleetPlayerInfo member = *mData.PlayerFleetInfo;
    member.set_pos(notice.pos());
    SetOwnFleet(member);
}

// Reloads even a fresh fleet, because GetLeaderInfo reads the cached answer, which still names the
// old leader. The notice is a copy that outlives the handler, and the position event comes before
// the leader event.
Task<> FleetService::TellOfNewLeader(protocol::PlayerFleetPosChgNtfMsg notice) {
    co_await GetFleetInfo(OwnFleetId(), true);
    OnPlayerFleetPosChgNtfMsgRsp.Raise(notice);
    OnPlayerFleetLeaderChanged.Raise();
}

// --- Name and settings

bool FleetService::CheckFleetNameValid(const std::string& name) { return Utils::IsValidFleetName(name); }
bool FleetService::CheckFleetTagValid(const std::string& tag) { return Utils::IsValidFleetTag(tag); }
// An empty description is allowed and skips the rules, whereas names and tags go through them even
// when empty.
bool FleetService::CheckFleetDescValid(const std::string& desc) {
    return desc.empty() || Utils::IsValidFleetDesc(desc);
}

Reply<protocol::ChangeFleetNameAckMsg> FleetService::SendChangeFleetNameReqMsg(const std::string& name) {
    protocol::ChangeFleetNameReqMsg request;
    request.set_name(name);
    return Send<protocol::ChangeFleetNameAckMsg>(request);
}

Reply<protocol::ChangeFleetTagAckMsg> FleetService::SendChangeFleetTagReqMsg(const std::string& tag) {
    protocol::ChangeFleetTagReqMsg request;
    request.set_tag(tag);
    return Send<protocol::ChangeFleetTagAckMsg>(request);
}

// Takes a whole fleet but sends just its setting, desc and msg; the name and the tag have requests
// of their own.
Reply<protocol::ChangeFleetSettingAckMsg> FleetService::SendChangeFleetSettingReqMsg(const protocol::FleetInfo& fleet) {
    protocol::ChangeFleetSettingReqMsg request;
    *request.mutable_setting() = fleet.setting();
    request.set_desc(fleet.desc());
    request.set_msg(fleet.msg());
    return Send<protocol::ChangeFleetSettingAckMsg>(request);
}

void FleetService::OnChangeFleetNameAckMsg(const protocol::ChangeFleetNameAckMsg& answer) {
    TellWithNewestFleet(answer, &FleetService::OnChangeFleetNameAckMsgRsp);
}

void FleetService::OnChangeFleetTagAckMsg(const protocol::ChangeFleetTagAckMsg& answer) {
    TellWithNewestFleet(answer, &FleetService::OnChangeFleetTagAckMsgRsp);
}

void FleetService::OnChangeFleetSettingAckMsg(const protocol::ChangeFleetSettingAckMsg& answer) {
    TellWithNewestFleet(answer, &FleetService::OnChangeFleetSettingAckMsgRsp);
}

void FleetService::OnChangeFleetIconSettingAckMsg(const protocol::ChangeFleetIconSettingAckMsg& answer) {
    TellWithNewestFleet(answer, &FleetService::OnChangeFleetIconSettingAckMsgRsp);
}

// --- Dismissal

bool FleetService::IsInDismissTime() const { return mData.DismissTimestamp != 0 && GetLeftDismissTime() >= 0; }

// In seconds, and negative once the time has passed. With a timestamp of 1000, a server time of
// 1000 gives 0, which IsInDismissTime still accepts, and 1001 gives -1. A timestamp of 0 means
// that no dismissal is pending.
int64_t FleetService::GetLeftDismissTime() const { return mData.DismissTimestamp - ServerNow(); }

Reply<protocol::FleetDismissAckMsg> FleetService::SendFleetDismissReqMsg(int fleetId) {
    protocol::FleetDismissReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::FleetDismissAckMsg>(request);
}

void FleetService::OnFleetDismissAckMsg(const protocol::FleetDismissAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.DismissTimestamp = answer.dismiss_ts();
    OnFleetDismissAckMsgRsp.Raise(answer);
}

Reply<protocol::FleetCancelDismissAckMsg> FleetService::SendFleetCancelDismissReqMsg(int fleetId) {
    protocol::FleetCancelDismissReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::FleetCancelDismissAckMsg>(request);
}

void FleetService::OnFleetCancelDismissAckMsg(const protocol::FleetCancelDismissAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) mData.DismissTimestamp = 0;
    OnFleetCancelDismissAckMsgRsp.Raise(answer);
}

void FleetService::OnFleetDismissNtfMsg(const protocol::FleetDismissNtfMsg& notice) {
    // A notice about another fleet is only passed on. For the player's own, LeaveOwnFleet runs
    // first, so listeners already find the player without a fleet.
    if (IsPlayerJoinFleet() && notice.fleet_id() == OwnFleetId()) LeaveOwnFleet();
    OnFleetDismissNtfMsgRsp.Raise(notice);
}

// --- Checking in

int FleetService::Today() { return TimeManager::Instance().ElapsedDaysBySec(0, SystemConfig::TaskDailyRefreshTime); }

// The stored flag holds only for the day it was set: a false from day 100 no longer counts on day
// 101, when the day test lets the player through without a new answer. The cool-down applies on
// both days and must be below 0, so exactly 0 milliseconds left still blocks.
bool FleetService::MayCheckIn() const {
    return IsPlayerJoinFleet() && (mData.IsCanCheckIn || mData.CheckInDay != Today()) &&
           GetCheckInCoolDownLeftTime() < 0;
}

// A check-in at 10,000,000 leaves 2,600,000 at 11,000,000. A stored time two hours ahead would
// leave 10,800,000, which is over the limit of 7,200,000, so the result is -1 and no cool-down
// applies.
int64_t FleetService::GetCheckInCoolDownLeftTime() const {
    const int64_t left =
        Stamps().GetLong(CheckInKey()) + kCheckInCoolDown - TimeManager::Instance().ServerMillisecondUtcTimestamp();
    // A stored time far in the future comes from a wrong clock, so ignore it.
    return left < 2 * kCheckInCoolDown ? left : -1;
}

void FleetService::SaveLocalCheckInTime() const {
    Stamps().SetLong(CheckInKey(), TimeManager::Instance().ServerMillisecondUtcTimestamp());
}

Reply<protocol::FleetMemberCanCheckinAckMsg> FleetService::SendFleetMemberCanCheckinReqMsg() {
    return SendUntilAnswered<protocol::FleetMemberCanCheckinAckMsg>(protocol::FleetMemberCanCheckinReqMsg());
}

void FleetService::OnFleetMemberCanCheckinAckMsg(const protocol::FleetMemberCanCheckinAckMsg& answer) {
    mData.IsCanCheckIn = answer.can_checkin();
    // Dates the flag, so that MayCheckIn can tell when it is out of date.
    mData.CheckInDay = Today();
    OnFleetMemberCanCheckinAckMsgRsp.Raise(answer);
}

Reply<protocol::FleetMemberCheckinAckMsg> FleetService::SendFleetMemberCheckinReqMsg() {
    return Send<protocol::FleetMemberCheckinAckMsg>(protocol::FleetMemberCheckinReqMsg());
}

void FleetService::OnFleetMemberCheckinAckMsg(const protocol::FleetMemberCheckinAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        // Recorded before the reload, so MayCheckIn refuses a second try while it runs. The saved
        // time also covers a change of day: after a check-in ten minutes before the daily refresh,
        // the new day passes the day test, but the cool-down blocks for another 50 minutes.
        mData.IsCanCheckIn = false;
        mData.CheckInDay = Today();
        SaveLocalCheckInTime();
    }
    TellWithNewestFleet(answer, &FleetService::OnFleetMemberCheckinAckMsgRsp);
}

Reply<protocol::FleetActivityStarsRewardAckMsg> FleetService::SendFleetActivityStarsRewardReqMsg() {
    return Send<protocol::FleetActivityStarsRewardAckMsg>(protocol::FleetActivityStarsRewardReqMsg());
}
