/*
 * Loads fleets from the server, caches the answers and maintains the player's own fleet from login
 * to logout. Login asks which fleet the player is in, then loads that fleet and the boss data.
 * GetFleetInfo serves a cached answer while it is fresh and otherwise waits for a query, whose
 * answer OnLoadFleetInfoAckMsg puts into the cache. Changes of membership have to go through
 * SetOwnFleet, which keeps mData, UserService and the boss data in step.
 */
#include "services/fleet/fleet_service.h"

#include <tuple>

#include "config/fleet_authority_raw.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_activity.pb.h"
#include "protocol/fleet/fleet_applications.pb.h"
#include "protocol/fleet/fleet_invitations.pb.h"
#include "protocol/fleet/fleet_joining.pb.h"
#include "protocol/fleet/fleet_queries.pb.h"
#include "protocol/player/login.pb.h"
#include "services/account/custom_data_service.h"
#include "services/fleet/fleet_filter_info.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

constexpr int64_t kExpireTime = 300;  // seconds that fleets stay cached

// A refusal names its fleet in error_fleet_id, so refused answers are cached under the right fleet
// too and serve ordinary calls until they expire.
int IdOf(const protocol::LoadFleetInfoAckMsg& answer) {
    return answer.ret() == protocol::RcOk ? answer.fleet_info().id() : answer.error_fleet_id();
}

}  // namespace

// Strictly less: an answer stored at 1000 gets the limit 1300 and is still used at 1300, but not
// at 1301.
bool FleetServiceData::QueryFleetInfo::IsExpired() const { return ExpireTime < ServerNow(); }

void FleetService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&FleetService::OnLoadFleetInfoAckMsg);
    RegisterOnMessageReceived(&FleetService::OnLoadPlayerFleetInfoAckMsg);
    PassOn(OnLoadOtherPlayerFleetInfoAckMsgRsp);
    PassOn(OnSearchFleetRsp);
    PassOn(OnRecommendFleetInfoAckMsgRsp);
    RegisterMembershipMessages();
    RegisterManagementMessages();
    RegisterFleetBossMessages();
}

void FleetService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mData.ServerUtcTimeStampOnLogin = ServerNow();
    mData.ServerUtcTimeStampOnLastCheck = mData.ServerUtcTimeStampOnLogin;
    mData.CheckInDay = Today();
    if (answer.base_info().fleet_id() > 0) LoadFleetAndBoss();
}

// The boss query comes second, because loading the player's fleet leads to SetOwnFleet, which
// tells mFleetBoss the current fleet.
Task<> FleetService::LoadFleetAndBoss() {
    co_await SendLoadPlayerFleetInfoReqMsg();
    mFleetBoss.LastRefreshUtcServerTimeSec = mData.ServerUtcTimeStampOnLogin;
    SendQueryFleetBossInfo(true);
}

// The tasks stop first, since one that resumed later could write the old player's data into the
// cleared state. Dropping the queries keeps the next login from sharing one of the previous
// player.
void FleetService::ClearOnLogout() {
    Tasks::Instance().StopAllOf(*this);
    mData = {};
    mPlayerFleetQuery.reset();
    mFleetBoss = {};
    mFleetBossInfoQuery.reset();
    mFleetBossRankQuery.reset();
}

// --- Any fleet

Reply<protocol::LoadFleetInfoAckMsg> FleetService::GetFleetInfo(int fleetId, bool isNewest) {
    // Creates the entry if it is missing. OnLoadFleetInfoAckMsg depends on this, as it ignores
    // answers for fleets without an entry.
    FleetServiceData::QueryFleetInfo& fleet = mData.Fleets[fleetId];
    if (!isNewest && fleet.Answer && !fleet.IsExpired()) co_return *fleet.Answer;
    // A running query is shared, even by callers who want the newest data, so three calls in a row
    // for one fleet wait for the same answer.
    if (!fleet.Query || fleet.Query->IsDone()) fleet.Query = LoadFleet(fleetId);
    const Reply<protocol::LoadFleetInfoAckMsg> query = *fleet.Query;
    co_return co_await query;
}

Reply<protocol::LoadFleetInfoAckMsg> FleetService::LoadFleet(int fleetId) {
    protocol::LoadFleetInfoReqMsg request;
    request.set_fleet_id(fleetId);
    auto answer = co_await SendUntilAnswered<protocol::LoadFleetInfoAckMsg>(request);
    // An answer about another fleet belongs to an earlier request.
    if (answer && answer->ret() == protocol::RcOk && answer->fleet_info().id() != fleetId) answer.reset();
    co_return answer;
}

void FleetService::OnLoadFleetInfoAckMsg(const protocol::LoadFleetInfoAckMsg& answer) {
    const auto fleet = mData.Fleets.find(IdOf(answer));
    if (fleet == mData.Fleets.end()) return;
    fleet->second.Answer = std::make_shared<protocol::LoadFleetInfoAckMsg>(answer);
    fleet->second.ExpireTime = ServerNow() + kExpireTime;
    // The player's own fleet also goes to UserService, but a refusal leaves the copy there as it
    // is.
    if (answer.ret() == protocol::RcOk && fleet->first == OwnFleetId())
        Service<UserService>().UpdateFleetInfo(answer.fleet_info());
}

// The pointer leads into the cached answer, so use it at once: a reload of the fleet or a logout
// replaces that answer. An expired answer still serves; null means that no leader is known.
const protocol::PlayerBriefInfo* FleetService::GetLeaderInfo(int fleetId) const {
    const auto fleet = mData.Fleets.find(fleetId);
    const bool known = fleet != mData.Fleets.end() && fleet->second.Answer && fleet->second.Answer->has_leader();
    return known ? &fleet->second.Answer->leader() : nullptr;
}

Reply<protocol::QueryFleetDetailInfoAckMsg> FleetService::SendQueryFleetDetailInfoReqMsg(int fleetId) {
    protocol::QueryFleetDetailInfoReqMsg request;
    request.set_fleet_id(fleetId);
    return Send<protocol::QueryFleetDetailInfoAckMsg>(request);
}

Reply<protocol::QueryFleetBriefInfoAckMsg> FleetService::SendQueryFleetBriefInfoReqMsg(std::vector<int> fleetIds) {
    if (fleetIds.empty()) co_return protocol::QueryFleetBriefInfoAckMsg();
    protocol::QueryFleetBriefInfoReqMsg request;
    request.mutable_fleets()->Assign(fleetIds.begin(), fleetIds.end());
    co_return co_await Send<protocol::QueryFleetBriefInfoAckMsg>(request);
}

Reply<protocol::LoadOtherPlayerFleetInfoAckMsg> FleetService::SendOtherPlayerFleetInfoReqMsg(uint64_t playerId) {
    protocol::LoadOtherPlayerFleetInfoReqMsg request;
    request.set_player_id(playerId);
    return Send<protocol::LoadOtherPlayerFleetInfoAckMsg>(request);
}

Reply<protocol::SearchFleetAckMsg> FleetService::SendSearchFleetReqMsg(const std::string& name,
                                                                       const FleetFilterInfo& filter) {
    protocol::SearchFleetReqMsg request;
    request.set_name(name);
    auto& wanted = *request.mutable_fleet_search_filter_info();
    wanted.set_lang(filter.LanguageIndex);
    wanted.set_join_type(filter.JoinType);
    wanted.set_member_cnt(filter.MemberCount);
    wanted.set_score(filter.RankingPoints);
    wanted.set_power(filter.Power);
    wanted.set_last7_day_activity(filter.ActivityStars);
    // The filter says what to hide and the request what to show, hence the negation. Level and
    // SortType are not sent.
    wanted.set_show_full(!filter.IsNotShowFullMembers);
    return Send<protocol::SearchFleetAckMsg>(request);
}

Reply<protocol::RecommendFleetInfoAckMsg> FleetService::SendRecommendFleetInfoReqMsg(int lang, int page) {
    protocol::RecommendFleetInfoReqMsg request;
    request.set_lang(lang);
    request.set_page(page);
    return Send<protocol::RecommendFleetInfoAckMsg>(request);
}

// Fields that are not listed here do not count as a difference. The two nested messages are
// compared as serialized bytes, which covers their fields without naming them.
bool FleetService::IsFleetEqual(const protocol::FleetInfo& one, const protocol::FleetInfo& other) {
    const auto numbers = [](const protocol::FleetInfo& fleet) {
        return std::tuple(fleet.id(), fleet.member_cnt(), fleet.rank(), fleet.score(), fleet.power(), fleet.lv(),
                          fleet.achievement_points());
    };
    return numbers(one) == numbers(other) && one.name() == other.name() && one.desc() == other.desc() &&
           one.msg() == other.msg() && one.tag() == other.tag() &&
           one.setting().SerializeAsString() == other.setting().SerializeAsString() &&
           one.activity_info().SerializeAsString() == other.activity_info().SerializeAsString();
}

// --- The player's fleet

Reply<protocol::LoadFleetInfoAckMsg> FleetService::SendLoadPlayerFleetInfoReqMsg() {
    if (!mPlayerFleetQuery || mPlayerFleetQuery->IsDone()) mPlayerFleetQuery = LoadPlayerFleet();
    return *mPlayerFleetQuery;
}

// Asks which fleet the player is in, then loads it past the cache. A player without a fleet gets
// an answer that carries just the result code, so callers can tell this from a missing answer,
// which gives no value.
Reply<protocol::LoadFleetInfoAckMsg> FleetService::LoadPlayerFleet() {
    const auto answer =
        co_await SendUntilAnswered<protocol::LoadPlayerFleetInfoAckMsg>(protocol::LoadPlayerFleetInfoReqMsg());
    if (!answer) co_return std::nullopt;
    if (answer->fleet().fleet_id() > 0) co_return co_await GetFleetInfo(answer->fleet().fleet_id(), true);
    protocol::LoadFleetInfoAckMsg none;
    none.set_ret(answer->ret());
    co_return none;
}

void FleetService::OnLoadPlayerFleetInfoAckMsg(const protocol::LoadPlayerFleetInfoAckMsg& answer) {
    if (LogRefusal(answer)) return;
    // Comes first, because the code below asks IsPlayerJoinFleet and then uses OwnFleetId.
    SetOwnFleet(answer.fleet());
    mData.ApplyRecords = answer.records();
    mData.InvitationsForMe.clear();
    for (const auto& invitation : answer.invitations())
        mData.InvitationsForMe.push_back(std::make_shared<protocol::FleetInviateInfo>(invitation));
    mData.DismissTimestamp = answer.dissmiss_ts();
    if (IsPlayerJoinFleet()) LoadWhatMembersHandle();
    else Service<UserService>().UpdateFleetInfo(std::nullopt);
}

// Requests the check-in state, the invitations and the applications.
void FleetService::LoadWhatMembersHandle() {
    SendFleetMemberCanCheckinReqMsg().WithoutWaiting();
    // The rights are read from the row of FleetPos2, not from the player's own position. Without
    // that row, neither invitations nor applications are requested.
    const fleet_authority_raw* deputy = fleet_authority_raw::GetData(protocol::FleetPos2);
    if (deputy && deputy->can_invite) SendLoadFleetInvitaionsReqMsg().WithoutWaiting();
    if (!deputy || !deputy->can_handle_application) return;
    using Seen = protocol::FleetApplyStartTimeSerialization;
    Service<CustomDataService>().TryGet<Seen>(
        GlobalDefine::FLEET_APPLY_START_TIME_CONFIG, Guard(this, [this](const std::shared_ptr<Seen>& seen) {
            mData.ApplyStartTimeSerialization = seen;
            // OwnFleetId is read when the stored data arrives, so it is the fleet of that moment.
            // A time saved in another fleet is replaced by 0.
            SendQueryFleetApplyInfoCntReqMsg(OwnFleetId(), seen->fleet_id() == OwnFleetId() ? seen->time() : 0)
                .WithoutWaiting();
        }));
}

// An id of 0 stands for no fleet. Login, joining, leaving and a new position all come through
// here.
void FleetService::SetOwnFleet(const protocol::FleetPlayerInfo& member) {
    mData.PlayerFleetInfo = member;
    Service<UserService>().UpdatePlayerFleet(member);
    mFleetBoss.SetCurrentFleetId(member.fleet_id());
}

SERVICE(FleetService, 50)
