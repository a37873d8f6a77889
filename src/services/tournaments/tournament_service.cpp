/*
 * Loads, caches and updates the player's tournaments, and claims their rewards. A query is
 * answered from the cache while it is fresh; otherwise the callback is queued by tournament id and
 * one request serves all who wait. The answer fills the shared TourInfo, may trigger a second
 * request for the ranking of all groups, and only then releases the callbacks. Score notices patch
 * the same objects and reload rankings when a rank has changed. Reward answers are noted in the
 * TourInfo before the matching event is raised, so listeners see the new state.
 */
#include "services/tournaments/tournament_service.h"

#include <algorithm>

#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "rules/tournament_groups.h"
#include "services/activities/activity_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/tasks/task_service.h"

namespace {

constexpr uint32_t kRenameTask = 1;  // id of the achievement for changing the player's name

template <class Request>
Request RequestFor(int tourId) {
    Request request;
    request.set_tour_id(tourId);
    return request;
}

// Takes the list by value, so callbacks may start new queries without disturbing the loop.
// type_identity_t lets the callback type alone decide Args; the values are then converted to it.
template <class... Args>
void CallAll(std::vector<Callback<void(Args...)>> waiting, std::type_identity_t<Args>... args) {
    for (const auto& callback : waiting) callback(args...);
}

// Adds the callback. Returns whether others were already waiting, so that no new request is needed.
template <class Function>
bool JoinWaiting(std::map<int, std::vector<Function>>& waiting, int tourId, Function callback) {
    // Has to be asked before the next line, where operator[] creates the entry. The mere presence
    // of the key means that a request is under way.
    const bool isUnderWay = waiting.contains(tourId);
    std::vector<Function>& callbacks = waiting[tourId];
    // The same callback, recognised by its Id, is queued once even if it is passed several times.
    if (std::ranges::none_of(callbacks, [&](const Function& other) { return other.Id() == callback.Id(); }))
        callbacks.push_back(std::move(callback));
    return isUnderWay;
}

// Removes the entry before the callbacks run. One that asks again then finds no request under way
// and starts a new one. Without an entry the result is an empty list.
template <class Function>
std::vector<Function> TakeWaiting(std::map<int, std::vector<Function>>& waiting, int tourId) {
    const auto found = waiting.extract(tourId);
    return found.empty() ? std::vector<Function>() : std::move(found.mapped());
}

// Changes the score but not the position, so the order may be out of date until the ranking is
// loaded again. A player who is not listed is left out.
void SetScoreOf(uint64_t playerId, int score, protocol::TourRankInfo& ranking) {
    const auto own = std::ranges::find(*ranking.mutable_rank(), playerId, &protocol::TourRankInfo::Rank::id);
    if (own != ranking.mutable_rank()->end()) own->set_score(score);
}

// Works for both answers that carry these fields. The rename reward is stored among the point
// rewards, where IsTourInfoHasGroupRewardClaim looks it up; an id of 0 or below means that it was
// not part of the claim.
template <class Answer>
void NotePointRewards(const Answer& answer, TourInfo& tour) {
    auto& taken = *tour.TourPointRewardInfo.mutable_taken_point_reward_cfg_id();
    taken.MergeFrom(answer.point_award_cfg_id());
    if (answer.rookie_rename_award_cfg_id() > 0) taken.Add(answer.rookie_rename_award_cfg_id());
}

bool HasReward(const protocol::TournamentActivityInfoRankRewardRaw* row) { return row && !row->rewards().empty(); }

}  // namespace

void TournamentService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&TournamentService::OnLoadTourInfoAckMsg);
    RegisterOnMessageReceived(&TournamentService::OnLoadTopRankInfoAckMsg);
    RegisterOnMessageReceived(&TournamentService::OnTakePointAwardAckMsg);
    RegisterOnMessageReceived(&TournamentService::OnTakenGroupRankAwardAckMsg);
    RegisterOnMessageReceived(&TournamentService::OnTakenTopRankAwardAckMsg);
    // This answer changes nothing that is kept here, so it needs no handler of its own.
    PassOn(OnTourTakeExpireTourAwardAckMsgRsp);
    RegisterOnMessageReceived(&TournamentService::OnTourScoreChangeNtfMsg);
    RegisterOnMessageReceived(&TournamentService::OnTourTakenGroupAwardAckMsg);
}

void TournamentService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    // The tournaments of the last session stay readable after a logout and are dropped here.
    mTourInfoDic.clear();
    mLoadTourInfoCallback.clear();
    mLoadGlobalRankCallback.clear();
    mRookieTourEndTimestamp = 0;
    mUserRookieTourEnd = answer.base_info().role().rookie_tour() == protocol::RookieTourStatus_End;
    auto& activities = Service<ActivityService>();
    activities.OnReloadActivityDataAckMsgRsp.Add(this, &TournamentService::FollowActivities);
    activities.OnUpdateActivityNtfMsgRsp.Add(this, &TournamentService::FollowActivities);
}

// The waiting callbacks are discarded without being called. Their keys must go too, or JoinWaiting
// would take an old entry for a request under way and no new one would be sent.
void TournamentService::ClearOnLogout() {
    mLoadTourInfoCallback.clear();
    mLoadGlobalRankCallback.clear();
}

// Makes the next query load new rankings. The cached ones may be from an earlier round, because a repeated tournament
// keeps its id.
void TournamentService::FollowActivities() {
    for (const auto& [id, tour] : mTourInfoDic) {
        // Updated in place, so code that holds a Tour sees the new times as well.
        tour->FollowActivity();
        // 0 lies before the server's present time, so IsExpired becomes true at once.
        tour->ExpiredTime = 0;
    }
}

// --- Loading

TournamentService::Tour TournamentService::GetTourInfo(int tourId) const {
    const auto found = mTourInfoDic.find(tourId);
    return found == mTourInfoDic.end() ? nullptr : found->second;
}

// With fresh data the callback runs before this method returns, so callers must be ready for that.
// A ranking of all groups that has closed since it was loaded forces a new load even within the
// fresh period.
void TournamentService::TryGetTourInfo(int tourId, Callback<void(Tour)> callback) {
    const Tour tour = GetTourInfo(tourId);
    if (tour && !tour->IsExpired() && !tour->IsNeedRefreshCloseGlobalRank()) callback(tour);
    else SendLoadTourInfoReqMsg(tourId, std::move(callback));
}

void TournamentService::SendLoadTourInfoReqMsg(int tourId, Callback<void(Tour)> callback) {
    // Without a callback the request is sent in any case and not entered in the map, so a query
    // made meanwhile sends its own.
    if (callback && JoinWaiting(mLoadTourInfoCallback, tourId, std::move(callback))) return;
    SendUntilAnswered<protocol::LoadTourInfoAckMsg>(RequestFor<protocol::LoadTourInfoReqMsg>(tourId)).WithoutWaiting();
}

void TournamentService::SendLoadTopRankInfoReqMsg(int tourId, Callback<void(int)> callback) {
    if (callback && JoinWaiting(mLoadGlobalRankCallback, tourId, std::move(callback))) return;
    SendUntilAnswered<protocol::LoadTopRankInfoAckMsg>(RequestFor<protocol::LoadTopRankInfoReqMsg>(tourId))
        .WithoutWaiting();
}

void TournamentService::OnLoadTourInfoAckMsg(const protocol::LoadTourInfoAckMsg& answer) {
    const int tourId = answer.tour_id();
    // A refusal releases the waiting callbacks with null but leaves data loaded earlier in the
    // cache.
    if (answer.ret() != protocol::RcOk) return FinishLoading(tourId, nullptr);
    // operator[] creates an empty pointer for an unknown tournament, which is filled below. A
    // known object is reused, so those who hold it see the new data.
    Tour& tour = mTourInfoDic[tourId];
    const bool isKnown = tour != nullptr;
    if (!isKnown) tour = std::make_shared<TourInfo>();
    // Must be read before Init overwrites it. A first load has nothing to compare with and
    // announces no new rank.
    const int rankBefore = tour->PlayerGroupRank;
    tour->Init(answer);
    CheckAddStartPopWindowInfo(tour);
    if (isKnown && tour->PlayerGroupRank != rankBefore) OnNewGroupRank.Raise({tour->PlayerGroupRank, tourId});

    // Rookies have no ranking of all groups, so their load ends here. The end time is kept for
    // IsRookieTourEnd.
    if (tour->IsRookie() && tour->ActivityInfo) {
        mRookieTourEndTimestamp = tour->ActivityInfo->record.activity_head().end_time();
    } else if (tour->ActivityInfoConfig && tour->GlobalRankLoadedTs < tour->GlobalCloseTime) {
        // The callbacks wait for the second answer too. With closing at 500, a ranking loaded at
        // 480 is fetched again, but one loaded at 510 is final and is not.
        return SendLoadTopRankInfoReqMsg(
            tourId, Guard(this, [this](int loadedId) { FinishLoading(loadedId, GetTourInfo(loadedId)); }));
    }
    FinishLoading(tourId, tour);
}

void TournamentService::FinishLoading(int tourId, const Tour& tour) {
    // Those who asked are served before the general event. Both receive null after a refusal.
    CallAll(TakeWaiting(mLoadTourInfoCallback, tourId), tour);
    OnLoadTourInfoAckMsgRsp.Raise(tour);
}

void TournamentService::OnLoadTopRankInfoAckMsg(const protocol::LoadTopRankInfoAckMsg& answer) {
    if (const Tour tour = GetTourInfo(answer.tour_id()); tour && answer.ret() == protocol::RcOk) {
        // Set only on success, so a refused load is tried again with the next load of the
        // tournament.
        tour->GlobalRankLoadedTs = ServerNow();
        tour->TopRank = answer.rank();
        // Needs the new TopRank, because GetTopRank searches it.
        tour->PlayerTopRank = tour->GetTopRank(OwnPlayerId());
    }
    // Called after a refusal as well; otherwise a tournament waiting in OnLoadTourInfoAckMsg would
    // never be delivered.
    CallAll(TakeWaiting(mLoadGlobalRankCallback, answer.tour_id()), answer.tour_id());
    OnLoadTopRankInfoAckMsgRsp.Raise(answer);
}

// Runs after each successful load, so the event can be raised several times on the first day.
void TournamentService::CheckAddStartPopWindowInfo(const Tour& tour) const {
    const ActivityInfo* activity = tour->ActivityInfo;
    if (!activity || !tour->ActivityInfoConfig || !activity->IsActive()) return;
    if (TimeManager::Instance().ElapsedDaysBySec(activity->record.activity_head().start_time(), 0) != 0) return;
    OnBeginsToday.Raise(tour);
}

void TournamentService::TryGetOpenedTourInfo(Callback<void(const Tours&)> callback) {
    if (!Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysTournament)) return callback({});
    // The ids are collected first because the number of expected answers must be known before the
    // first query: cached tournaments answer at once.
    std::vector<int> ids;
    for (const ActivityInfo* activity : Service<ActivityService>().GetTournamentsActivityInfos())
        if (activity->IsValid()) ids.push_back(activity->Id());

    struct Arrivals {
        Tours tours;
        size_t missing;
    };
    // Shared, since the answers may arrive long after this method has returned.
    const auto arrivals = std::make_shared<Arrivals>(Arrivals{{}, ids.size()});
    // A refused tournament counts as arrived but is left out: of three with one refusal, the
    // callback receives two. They come in the order of arrival.
    const Callback<void(Tour)> onArrival = Unguarded([arrivals, callback](const Tour& tour) {
        if (tour) arrivals->tours.push_back(tour);
        if (--arrivals->missing == 0) callback(arrivals->tours);
    });
    for (const int id : ids) TryGetTourInfo(id, onArrival);
}

bool TournamentService::IsAllOpenedTourInfoLoaded() const {
    return std::ranges::all_of(Service<ActivityService>().GetTournamentsActivityInfos(), [this](const auto* activity) {
        return !activity->IsValid() || GetTourInfo(activity->Id());
    });
}

// --- The score

void TournamentService::OnTourScoreChangeNtfMsg(const protocol::TourScoreChangeNtfMsg& notice) {
    const Tour tour = GetTourInfo(notice.tour_id());
    if (!tour) return;
    const int groupRankBefore = tour->PlayerGroupRank, topRankBefore = tour->PlayerTopRank;
    // Must precede the assignment below, as listeners receive the gain: from 100 to 120 points it
    // is 20.
    OnTourScoreChanged.Raise(notice.score() - tour->Score);
    tour->Score = notice.score();
    SetScoreOf(OwnPlayerId(), notice.score(), tour->GroupRank);
    if (tour->TopRank) SetScoreOf(OwnPlayerId(), notice.score(), *tour->TopRank);
    // Set anew with each notice for a loaded tournament, so one for another type clears it.
    HasLightingTournamentGetScore =
        tour->ActivityInfoConfig && tour->ActivityInfoConfig->sub_type() == protocol::TourType_LightningYmir;
    // Stored before the reload, so OnLoadTourInfoAckMsg finds the same rank and does not announce
    // it a second time.
    tour->PlayerGroupRank = notice.group_rank();
    tour->PlayerTopRank = notice.top_rank();
    // Loading the tournament also fetches the ranking of all groups if that is still due, so a
    // separate request is needed only when the group rank stayed the same.
    if (notice.group_rank() != groupRankBefore) {
        SendLoadTourInfoReqMsg(notice.tour_id());
        OnNewGroupRank.Raise({notice.group_rank(), notice.tour_id()});
    } else if (notice.top_rank() != topRankBefore) {
        SendLoadTopRankInfoReqMsg(notice.tour_id());
    }
}

// --- Rewards

Reply<protocol::TourTakePointAwardAckMsg> TournamentService::SendTakePointAwardReqMsg(int tourId,
                                                                                      const Ids& pointRewardCfgIdList,
                                                                                      int rookieRenameRewardCfgId) {
    auto request = RequestFor<protocol::TourTakePointAwardReqMsg>(tourId);
    request.mutable_point_award_cfg_id()->Add(pointRewardCfgIdList.begin(), pointRewardCfgIdList.end());
    request.set_rookie_rename_award_cfg_id(rookieRenameRewardCfgId);
    return Send<protocol::TourTakePointAwardAckMsg>(request);
}

void TournamentService::OnTakePointAwardAckMsg(const protocol::TourTakePointAwardAckMsg& answer) {
    // A refusal leaves the claims unchanged, yet the event below is raised so that listeners learn
    // of it.
    if (const Tour tour = GetTourInfo(answer.tour_id()); tour && answer.ret() == protocol::RcOk)
        NotePointRewards(answer, *tour);
    OnTakePointAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TourTakenGroupRankAwardAckMsg> TournamentService::SendTakenGroupRankAwardReqMsg(int tourId,
                                                                                                int rewardCfgId) {
    auto request = RequestFor<protocol::TourTakenGroupRankAwardReqMsg>(tourId);
    request.set_rank_reward_cfg_id(rewardCfgId);
    return Send<protocol::TourTakenGroupRankAwardAckMsg>(request);
}

void TournamentService::OnTakenGroupRankAwardAckMsg(const protocol::TourTakenGroupRankAwardAckMsg& answer) {
    if (const Tour tour = GetTourInfo(answer.tour_id()); tour && answer.ret() == protocol::RcOk)
        tour->ClaimedGroupRankReward = true;
    OnTakenGroupRankAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TourTakenTopRankAwardAckMsg> TournamentService::SendTakenTopRankAwardReqMsg(int tourId,
                                                                                            int rewardCfgId) {
    auto request = RequestFor<protocol::TourTakenTopRankAwardReqMsg>(tourId);
    request.set_rank_reward_cfg_id(rewardCfgId);
    return Send<protocol::TourTakenTopRankAwardAckMsg>(request);
}

void TournamentService::OnTakenTopRankAwardAckMsg(const protocol::TourTakenTopRankAwardAckMsg& answer) {
    if (const Tour tour = GetTourInfo(answer.tour_id()); tour && answer.ret() == protocol::RcOk)
        tour->ClaimedTopRankReward = true;
    OnTakenTopRankAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TourTakenGroupAwardAckMsg> TournamentService::SendTourTakenGroupAwardReqMsg(
    int tourId, const Ids& pointRewardCfgIdList, int rookieRenameRewardCfgId, int groupRankRewardCfgId) {
    auto request = RequestFor<protocol::TourTakenGroupAwardReqMsg>(tourId);
    request.mutable_point_award_cfg_id()->Add(pointRewardCfgIdList.begin(), pointRewardCfgIdList.end());
    request.set_rookie_rename_award_cfg_id(rookieRenameRewardCfgId);
    request.set_group_rank_reward_cfg_id(groupRankRewardCfgId);
    return Send<protocol::TourTakenGroupAwardAckMsg>(request);
}

void TournamentService::OnTourTakenGroupAwardAckMsg(const protocol::TourTakenGroupAwardAckMsg& answer) {
    if (const Tour tour = GetTourInfo(answer.tour_id()); tour && answer.ret() == protocol::RcOk) {
        NotePointRewards(answer, *tour);
        // The combined claim need not contain the rank reward; marking it regardless would hide
        // one that is still open.
        if (answer.group_rank_reward_cfg_id() > 0) tour->ClaimedGroupRankReward = true;
    }
    OnTourTakenGroupAwardAckMsgRsp.Raise(answer);
}

Reply<protocol::TourTakeExpireTourAwardAckMsg> TournamentService::SendTourTakeExpireTourAwardReqMsg(int tourId) {
    return Send<protocol::TourTakeExpireTourAwardAckMsg>(RequestFor<protocol::TourTakeExpireTourAwardReqMsg>(tourId));
}

bool TournamentService::IsTourInfoHasGroupRewardClaim(const TourInfo& tour) const {
    const int rank = tour.GetGroupRank(OwnPlayerId());
    const auto* group = tour.Group();
    // A player without a place in the group ranking has no point rewards to claim either.
    if (rank <= 0 || !group) return false;
    // The rank reward is available only between closing and end, when the ranks are final. The
    // point rewards below do not depend on this.
    if (tour.ActivityInfo && tour.ActivityInfo->IsCloseNotEnd() && !tour.ClaimedGroupRankReward &&
        HasReward(GetRankRewardRaw(*group, rank)))
        return true;
    const auto& taken = tour.TourPointRewardInfo.taken_point_reward_cfg_id();
    const auto& rows = group->points_rewards();
    return std::ranges::any_of(rows, [&](const auto& row) {
        if (row.rewards().empty() && row.rewards_in_temp_bag().empty()) return false;
        if (std::ranges::count(taken, static_cast<int>(row.points_reward_item_id())) > 0) return false;
        // For rookies the last row is earned by changing the name, not by points. The comparison
        // uses addresses, so row must remain a reference.
        const bool isForName = tour.IsRookie() && &row == &*rows.rbegin();
        // With 100 points, rows that need 80 and 100 are reached and one that needs 150 is not.
        // The 64-bit value keeps the comparison signed.
        return isForName ? IsRookieRenameFinished() : tour.Score >= int64_t{row.need_points()};
    });
}

bool TournamentService::IsTourInfoHasRewardClaim(const TourInfo& tour) const {
    if (!tour.ActivityInfo || !tour.ActivityInfo->IsValid()) return false;
    if (IsTourInfoHasGroupRewardClaim(tour)) return true;
    // The reward for the ranking of all groups exists only after its closing; at exactly 0 seconds
    // left it is not yet offered.
    if (!tour.ActivityInfoConfig || tour.IsRookie() || tour.GlobalCloseLeftTime() >= 0) return false;
    const int rank = tour.GetTopRank(OwnPlayerId());
    return rank > 0 && !tour.ClaimedTopRankReward && HasReward(GetGlobalRankReward(*tour.ActivityInfoConfig, rank));
}

// Looks only at tournaments already loaded and at group rewards. It sends no request, so a
// tournament that is not in the cache counts as having none.
bool TournamentService::IsHasRewardClaim() const {
    return std::ranges::any_of(Service<ActivityService>().GetTournamentsActivityInfos(), [this](const auto* activity) {
        const Tour tour = GetTourInfo(activity->Id());
        return tour && activity->IsValid() && IsTourInfoHasGroupRewardClaim(*tour);
    });
}

// --- Rookies

bool TournamentService::IsRookieTourEnd() const {
    const int64_t now = ServerNow();
    // Either the login answer already said so, or the end time of a loaded rookie tournament has
    // passed. A timestamp of 0 means that none has been loaded.
    return mUserRookieTourEnd || (mRookieTourEndTimestamp > 0 && mRookieTourEndTimestamp < now);
}

bool TournamentService::IsRookieRenameFinished() const {
    const auto* task = Service<TaskService>().GetAchievementTask(kRenameTask);
    // An awarded achievement counts too, so claiming it does not take away the tournament's own
    // reward for the name. A task that is not in the list counts as not done.
    return task && (task->IsAwarded() || task->IsFinished());
}

SERVICE(TournamentService, 50)
