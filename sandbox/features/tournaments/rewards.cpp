// The player's view of a tournament, and its rewards. They can be claimed before the end; unclaimed ones are mailed.
#include "framework/text/number_text.h"
#include "protocol/activity/tournament_awards.pb.h"
#include "protocol/task/task.pb.h"
#include "rules/tournament_groups.h"
#include "sandbox/books/activities.h"
#include "sandbox/books/temporary_bag.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/tournaments/tournaments.h"

namespace sandbox {
namespace {

using PointsReward = protocol::TournamentActivityInfoPointsRewardRaw;
using RankReward = protocol::TournamentActivityInfoRankRewardRaw;

constexpr auto kSource = protocol::IcsTourReward;
constexpr uint32_t kRenameTask = 1;  // id of the achievement for choosing a name

// Returns a copy. Groups and rewards found through it point into its config, so callers keep it in
// a local variable while they use them.
Tournament TournamentOrRefuse(Player& player, int tourId) {
    const auto tournament = FindTournament(ActivityOrRefuse(player, tourId).activity_head());
    if (!tournament) Refuse(protocol::RcTourNotFound, "{} is no tournament", tourId);
    return *tournament;
}

bool HasTakenName(const Player& player) {
    const auto& tasks = player.data.player_assets().achievement_task_info().tasks();
    return std::ranges::any_of(tasks, [](const protocol::CommonTaskDetail& task) {
        return task.task_base().task_id() == kRenameTask && task.is_finished();
    });
}

// The last reward of the rookies' tournament is for choosing a name, the others are for points.
bool HasReached(Player& player, const Tournament& tournament, const PointsReward& reward) {
    // `reward` must come from this same list, which also means that the list is not empty when its
    // last element is read. Comparing ids is enough to recognize the last reward.
    const auto& rewards = GroupOf(player, tournament).points_rewards();
    if (tournament.IsForRookies() && reward.points_reward_item_id() == rewards.rbegin()->points_reward_item_id())
        return HasTakenName(player);
    return StandingIn(player, tournament).score >= static_cast<int>(reward.need_points());
}

// Returns null if the player cannot claim the reward.
const RankReward* GroupRewardOf(Player& player, const Tournament& tournament) {
    // The time is checked before the ranking is built. From the closing time on, the scores of
    // rivals in the group no longer grow with time. The place is not stored, but computed anew on
    // each call.
    if (StandingIn(player, tournament).tookGroupReward || NowInSeconds() < tournament.head.close_time()) return nullptr;
    return GetRankRewardRaw(GroupOf(player, tournament), PlaceOf(player, GroupRanking(player, tournament)));
}

// Waits for the end of the global ranking, which is separate from the closing time of the player's
// group. The rookies' tournament has no such reward.
const RankReward* GlobalRewardOf(Player& player, const Tournament& tournament) {
    if (StandingIn(player, tournament).tookGlobalReward || tournament.IsForRookies() ||
        NowInSeconds() < tournament.GlobalCloseTime())
        return nullptr;
    return GetGlobalRankReward(tournament.config, PlaceOf(player, GlobalRanking(player, tournament)));
}

// --- Handlers

void LoadTournament(Player& player, const protocol::LoadTourInfoReqMsg& request, protocol::LoadTourInfoAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    const Tournament tournament = TournamentOrRefuse(player, request.tour_id());
    // The reference stays valid while GroupRanking runs, because its own call of StandingIn finds
    // this same entry and adds none.
    const TourStanding& standing = StandingIn(player, tournament);
    *answer.mutable_group_rank() = GroupRanking(player, tournament);
    answer.set_score(standing.score);
    answer.mutable_tour_point_reward_info()->mutable_taken_point_reward_cfg_id()->Add(
        standing.takenPointRewards.begin(), standing.takenPointRewards.end());
    answer.set_taken_rank_award(standing.tookGroupReward);
    answer.set_taken_top_rank_award(standing.tookGlobalReward);
    answer.set_group_cfg_id(standing.group);
    if (!tournament.IsForRookies()) return;
    answer.set_rookie_group_begin_ts(static_cast<int>(tournament.head.start_time()));
    // The closing time is also the moment from which GroupRewardOf allows a claim.
    answer.set_rookie_group_claim_ts(static_cast<int>(tournament.head.close_time()));
    answer.set_rookie_group_end_ts(static_cast<int>(tournament.head.end_time()));
}

void LoadGlobalRanking(Player& player, const protocol::LoadTopRankInfoReqMsg& request,
                       protocol::LoadTopRankInfoAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    *answer.mutable_rank() = GlobalRanking(player, TournamentOrRefuse(player, request.tour_id()));
}

// All checks come before the first change, so a refused claim leaves the standing as it was.
// `taken` stays valid during the calls below, since they look up the same, already existing
// standing.
void ClaimPoints(Player& player, const Tournament& tournament, int rewardId) {
    auto& taken = StandingIn(player, tournament).takenPointRewards;
    if (std::ranges::count(taken, rewardId) > 0) Refuse(protocol::RcAlready, "the player has reward {}", rewardId);
    const auto& rewards = GroupOf(player, tournament).points_rewards();
    // Searches only the player's own group, so the id of another group's reward is refused.
    const auto reward =
        std::ranges::find(rewards, static_cast<uint32_t>(rewardId), &PointsReward::points_reward_item_id);
    if (reward == rewards.end())
        Refuse(protocol::RcTourPointRewardCfg, "the player's group has no reward {}", rewardId);
    if (!HasReached(player, tournament, *reward))
        Refuse(protocol::RcTourPoints, "the player has not reached {}", rewardId);
    // Recording the id is what makes a second claim fail, and what keeps WhatIsLeft from mailing
    // the reward again.
    taken.push_back(rewardId);
    Grant(player, ToItems(reward->rewards()), kSource);
    // A reward has two parts: the first is granted directly, the second goes to the temporary bag.
    // WhatIsLeft has to add both.
    LeaveInTemporaryBag(player, ToItems(reward->rewards_in_temp_bag()));
}

// A template, because the requests for points alone and for everything of the group are different
// messages with the same fields.
template <class Request, class Answer>
void ClaimAllPoints(Player& player, const Tournament& tournament, const Request& request, Answer& answer) {
    // Each claim is recorded before the next one is checked, so with the ids 3 and 3 the second is
    // refused as already taken.
    for (const int id : request.point_award_cfg_id()) ClaimPoints(player, tournament, id);
    // An id of 0 means that the client does not ask for the reward for choosing a name.
    if (request.rookie_rename_award_cfg_id() != 0)
        ClaimPoints(player, tournament, request.rookie_rename_award_cfg_id());
    *answer.mutable_point_award_cfg_id() = request.point_award_cfg_id();
    answer.set_rookie_rename_award_cfg_id(request.rookie_rename_award_cfg_id());
}

// `due` points into the caller's tournament, and `isTaken` is the flag in the player's standing,
// which this function sets.
void ClaimPlace(Player& player, const RankReward* due, int rewardId, bool& isTaken) {
    // Must be checked first: GroupRewardOf and GlobalRewardOf also return null for a taken reward,
    // and the player would get the wrong reason.
    if (isTaken) Refuse(protocol::RcAlready, "the player has the reward for their place");
    // The client names the reward it expects. If the player's place has changed since and now
    // earns a different reward, the claim is refused instead of granting something unexpected.
    if (!due || due->rank_reward_item_id() != static_cast<uint32_t>(rewardId))
        Refuse(protocol::RcTourAwardRank, "{} is not for the player's place, or it is too early", rewardId);
    isTaken = true;
    Grant(player, ToItems(due->rewards()), kSource);
}

void TakePointRewards(Player& player, const protocol::TourTakePointAwardReqMsg& request,
                      protocol::TourTakePointAwardAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    ClaimAllPoints(player, TournamentOrRefuse(player, request.tour_id()), request, answer);
}

void TakeGroupReward(Player& player, const protocol::TourTakenGroupRankAwardReqMsg& request,
                     protocol::TourTakenGroupRankAwardAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    answer.set_rank_reward_cfg_id(request.rank_reward_cfg_id());
    const Tournament tournament = TournamentOrRefuse(player, request.tour_id());
    ClaimPlace(player, GroupRewardOf(player, tournament), request.rank_reward_cfg_id(),
               StandingIn(player, tournament).tookGroupReward);
}

void TakeGlobalReward(Player& player, const protocol::TourTakenTopRankAwardReqMsg& request,
                      protocol::TourTakenTopRankAwardAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    answer.set_rank_reward_cfg_id(request.rank_reward_cfg_id());
    const Tournament tournament = TournamentOrRefuse(player, request.tour_id());
    ClaimPlace(player, GlobalRewardOf(player, tournament), request.rank_reward_cfg_id(),
               StandingIn(player, tournament).tookGlobalReward);
}

void TakeAllOfGroup(Player& player, const protocol::TourTakenGroupAwardReqMsg& request,
                    protocol::TourTakenGroupAwardAckMsg& answer) {
    answer.set_tour_id(request.tour_id());
    const Tournament tournament = TournamentOrRefuse(player, request.tour_id());
    ClaimAllPoints(player, tournament, request, answer);
    answer.set_group_rank_reward_cfg_id(request.group_rank_reward_cfg_id());
    // An id of 0 means that no reward for the place is asked for. The global reward is not part of
    // this request and is only claimed through TakeGlobalReward.
    if (request.group_rank_reward_cfg_id() != 0)
        ClaimPlace(player, GroupRewardOf(player, tournament), request.group_rank_reward_cfg_id(),
                   StandingIn(player, tournament).tookGroupReward);
}

// --- Mail about the result, with unclaimed rewards

Items WhatIsLeft(Player& player, const Tournament& tournament) {
    // Only collects the items and marks nothing as taken, so a second call would return the same
    // items. TellHowItEnded removes the standing afterwards.
    Items left;
    const auto add = [&](const auto& goods) { std::ranges::copy(ToItems(goods), std::back_inserter(left)); };
    const std::vector<int> taken = StandingIn(player, tournament).takenPointRewards;
    for (const PointsReward& reward : GroupOf(player, tournament).points_rewards())
        if (std::ranges::count(taken, static_cast<int>(reward.points_reward_item_id())) == 0 &&
            HasReached(player, tournament, reward)) {
            add(reward.rewards());
            add(reward.rewards_in_temp_bag());
        }
    // Both functions return null for a reward that was taken or whose ranking is still open, so
    // neither is mailed.
    if (const RankReward* reward = GroupRewardOf(player, tournament)) add(reward->rewards());
    if (const RankReward* reward = GlobalRewardOf(player, tournament)) add(reward->rewards());
    return left;
}

// Everything that reads the standing must happen before it is erased at the end. A later call of
// StandingIn would create an empty one.
void TellHowItEnded(Player& player, const LostActivity& lost) {
    const auto tournament = FindTournament(lost.activity.activity_head());
    if (!tournament) return;
    const Items left = WhatIsLeft(player, *tournament);
    const std::string name = fmt::format("[l]{}[/l]", tournament->config.name());
    // Score and place are turned into text here because the mails take their arguments as strings.
    // The place is 0 if the player is not in the ranking.
    const std::string score = Utils::ToThousand(StandingIn(player, *tournament).score);
    const std::string place = std::to_string(PlaceOf(player, GroupRanking(player, *tournament)));
    if (StandingIn(player, *tournament).score == 0) {
        // `left` can contain the reward for choosing a name, which needs no points.
        if (!left.empty()) SendMail(player, letter::Unclaimed, left, {name});
    } else if (tournament->IsForRookies()) {
        // Unlike the case without points, this mail is sent even if nothing is left, since it also
        // tells the result. It has no global place, because rookies are not ranked globally.
        SendMail(player, letter::RookieTournament, left, {name, score, place, WhetherLeft(left)});
    } else {
        SendMail(player, letter::Tournament, left,
                 {name, score, place, std::to_string(PlaceOf(player, GlobalRanking(player, *tournament))),
                  WhetherLeft(left)});
    }
    std::erase_if(player.Record<TourStandings>().all,
                  [&](const TourStanding& standing) { return standing.id == tournament->head.activity_id(); });
}

// The status stays at End unless the player has a rookies' tournament. It is then Doing before the
// closing time and Claim from that moment on.
void TellWhetherRookie(Player& player, protocol::PlayerLoginAckMsg& answer) {
    int status = protocol::RookieTourStatus_End;
    for (const auto& activity : ActivitiesOf(player))
        if (const auto tournament = FindTournament(activity.activity_head()); tournament && tournament->IsForRookies())
            status = NowInSeconds() < tournament->head.close_time() ? protocol::RookieTourStatus_Doing
                                                                    : protocol::RookieTourStatus_Claim;
    answer.mutable_base_info()->mutable_role()->set_rookie_tour(status);
}

GATHERED(Handlers& handlers) {
    handlers.Add(LoadTournament);
    handlers.Add(LoadGlobalRanking);
    handlers.Add(TakePointRewards);
    handlers.Add(TakeGroupReward);
    handlers.Add(TakeGlobalReward);
    handlers.Add(TakeAllOfGroup);
    handlers.AddListener(TellHowItEnded);
    handlers.onLogin.Add(TellWhetherRookie);
}

}  // namespace
}  // namespace sandbox
