// Rewards for members after a siege: for the fleet's points and for tasks.
#include "config/fleet_pvp_route_raw.h"
#include "config/fleet_pvp_task_target_raw.h"
#include "framework/text/markup_text.h"
#include "items/common_item_data.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "sandbox/features/mail.h"
#include "sandbox/features/siege/siege.h"
#include "sandbox/published.h"

namespace sandbox {
namespace {

// Taken from the cups at matching. ChangeCups alters the live cups when the siege ends, and the
// rank for the rewards must not move with them.
int RankAsMatched(const SiegeFleet& siege) { return SiegeRankOf(siege.asMatched.fleet().fleet_battle_cup()); }

// Returns a copy. The loops keep it in a variable of their own, because the list they go through
// must outlive the iteration.
protocol::FleetPvpTaskRewardList TaskRewards() {
    return Published().Record<protocol::FleetPvpTaskRewardList>("fleet_siege_task");
}

// --- Tasks

// Returns whether a task is only finished at the end of the siege, like the defenders' tasks: a standing tower can
// still fall.
bool CountsAtTheEnd(int taskType) {
    return taskType == protocol::FbTaskIsWin || taskType == protocol::FbTaskProtectBuilding ||
           taskType == protocol::FbTaskProtectSelfBuildingSlot;
}

int64_t CountFallen(const SiegeSeason& season, const SiegeFleet& fleet) {
    // A tower counts as one, however many slots it has.
    return std::ranges::count_if(TowersOf(season), [&](const auto* tower) { return HasFallen(fleet, tower->id); });
}

int64_t CountStanding(const SiegeFleet& siege, uint64_t member) {
    int64_t count = 0;
    // Counts single slots, not towers: one for each defence of this member that has not been
    // beaten.
    for (const auto& [id, tower] : siege.towers)
        for (const SlotDefence& defence : tower.defences)
            count += defence.player_id() == member && !IsBeaten(siege, id, defence.slot());
    return count;
}

int64_t ProgressOf(const SiegeSeason& season, const SiegeFleet& own, const SiegeFleet& opponent, uint64_t member,
                   int taskType) {
    switch (taskType) {
        // Gives 1 for a victory and 0 otherwise, also as long as the siege is not over.
        case protocol::FbTaskIsWin: return own.isOver && WinnerOf(season, own, opponent) == SiegeSide::Ally;
        // With seven towers, two of them fallen, the progress is 5.
        case protocol::FbTaskProtectBuilding: return std::ssize(TowersOf(season)) - CountFallen(season, own);
        case protocol::FbTaskConqueredOpBuilding: return CountFallen(season, opponent);
        case protocol::FbTaskProtectSelfBuildingSlot: return CountStanding(own, member);
        case protocol::FbTaskConqueredOpBuildingSlot: {
            const auto counts = own.members.find(member);
            // The victories of this member alone. Without an entry there have been none.
            return counts == own.members.end() ? 0 : static_cast<int64_t>(counts->second.player_win_cnt());
        }
        // A task type not handled above stays at 0.
        default: return 0;
    }
}

// The caller must have set the player id in `described`, because both the claims and the progress
// are looked up by it.
void AddTasks(SiegeMember& described, const SiegeSeason& season, const SiegeFleet& own, const SiegeFleet& opponent) {
    const auto claims = own.claims.find(described.player_id());
    for (const auto rewards = TaskRewards(); const protocol::FleetPvpTaskReward& reward : rewards.list()) {
        const auto* target = fleet_pvp_task_target_raw::GetData(reward.fleet_task_target());
        // Only rewards for this season's map and the fleet's rank at matching become tasks.
        if (!target || reward.rotation_id() != season.map || reward.fleet_rank_id() != RankAsMatched(own)) continue;
        const int64_t progress = ProgressOf(season, own, opponent, described.player_id(), target->task_type);
        const auto id = static_cast<uint32_t>(reward.id());
        protocol::CommonTaskDetail& task = *described.add_tasks();
        task.mutable_task_base()->set_task_id(id);
        task.mutable_task_base()->set_progress_count(static_cast<uint64_t>(progress));
        // Reaching the target is not enough for defenders' tasks. With a target of 3 and 5
        // standing towers, the task remains unfinished until the siege is over.
        task.set_is_finished(progress >= target->progress_count && (own.isOver || !CountsAtTheEnd(target->task_type)));
        task.set_is_awarded(claims != own.claims.end() && claims->second.tasks.contains(id));
    }
}

// --- Claims

bool HasTakenPart(const SiegeFleet& own, uint64_t member) {
    const auto counts = own.members.find(member);
    // Either a victory or a team in the siege is enough. Attacks that were all lost do not count.
    return (counts != own.members.end() && counts->second.player_win_cnt() > 0) || TeamsOf(own, member) > 0;
}

FleetInSiege SiegeOfClaim(Player& player) {
    // Claims are possible only in the finish stage. What is left after it is mailed by
    // MailRestOfSiege.
    const FleetInSiege siege = SiegeOf(player, protocol::FbstFinish, protocol::FbstFinish);
    // This comes on top of the check in SiegeOf that the player was in the fleet at matching.
    if (!HasTakenPart(siege.own, player.Id())) Refuse(protocol::RcReward, "the player has taken no part");
    return siege;
}

Items GoodsOf(const std::string& reward) {
    Items goods;
    for (const auto& item : ParseItemList(reward))
        if (item) goods.push_back(ToItem(*item));
    return goods;
}

std::vector<protocol::FleetPvpPointReward> PointRewardsOf(const SiegeSeason& season, const SiegeFleet& own) {
    std::vector<protocol::FleetPvpPointReward> earned;
    for (const auto all = Published().Record<protocol::FleetPvpPointRewardList>("fleet_siege_point");
         const auto& reward : all.list())
        if (reward.rotation_id() == season.map && reward.rank_id() == RankAsMatched(own) &&
            reward.need_points() <= own.points)
            earned.push_back(reward);
    return earned;
}

void ClaimForPoints(Player& player, const protocol::FleetBattleTakePointRewardReqMsg& request,
                    protocol::FleetBattleTakePointRewardAckMsg& answer) {
    answer.set_need_points(request.need_points());
    const FleetInSiege siege = SiegeOfClaim(player);
    const auto rewards = PointRewardsOf(siege.season, siege.own);
    // Searches only the earned rewards, so a threshold that is not reached yet is refused in the
    // same way as one that does not exist.
    const auto reward = std::ranges::find(rewards, static_cast<int>(request.need_points()),
                                          &protocol::FleetPvpPointReward::need_points);
    if (reward == rewards.end()) Refuse(protocol::RcReward, "there is no reward for {} points", request.need_points());
    // The insertion both checks and records the claim: `second` is false if the points were there
    // before. It comes before Grant, so a repeated request gets nothing.
    if (!siege.own.claims[player.Id()].points.insert(request.need_points()).second)
        Refuse(protocol::RcReward, "the player has had the reward for {} points", request.need_points());
    Grant(player, GoodsOf(reward->reward()), protocol::IcsFleetBattleTakePointReward);
}

void ClaimForTask(Player& player, const protocol::FleetBattleTakeTaskRewardReqMsg& request,
                  protocol::FleetBattleTakeTaskRewardAckMsg& answer) {
    answer.set_task_id(request.task_id());
    const FleetInSiege siege = SiegeOfClaim(player);
    // The tasks are worked out afresh from the siege, so the request contributes only the id.
    // SiegeOfClaim has made sure of an opponent, without which there would be no tasks.
    const SiegeMember described = DescribeMember(player.world, siege.own, player.Id());
    const auto task = std::ranges::find_if(
        described.tasks(), [&](const auto& one) { return one.task_base().task_id() == request.task_id(); });
    if (task == described.tasks().end() || !task->is_finished() || task->is_awarded())
        Refuse(protocol::RcReward, "task {} gives the player nothing", request.task_id());
    // Recorded in the set from which AddTasks derives is_awarded, so the next request for this
    // task is refused.
    siege.own.claims[player.Id()].tasks.insert(request.task_id());
    // The described task carries only the id, the progress and the two flags, so the goods are
    // looked up in the list again.
    for (const auto rewards = TaskRewards(); const protocol::FleetPvpTaskReward& reward : rewards.list())
        if (reward.id() == static_cast<int>(request.task_id()))
            Grant(player, GoodsOf(reward.reward()), protocol::IcsFleetBattleTakeTaskReward);
}

void LoadResults(Player& player, const protocol::LoadFBFinishStageFleetInfoReqMsg&,
                 protocol::LoadFBFinishStageFleetInfoAckMsg& answer) {
    const FleetInSiege siege = SiegeOf(player, protocol::FbstFinish, protocol::FbstFinish);
    // The winner is seen from the player's own side. If there is none, both fleets are reported as
    // not having won.
    const SiegeSide winner = WinnerOf(siege.season, siege.own, *siege.opponent);
    answer.mutable_fleet_info()->set_fleet_points(siege.own.points);
    answer.mutable_fleet_info()->set_win(winner == SiegeSide::Ally);
    answer.mutable_op_fleet_info()->set_fleet_points(siege.opponent->points);
    answer.mutable_op_fleet_info()->set_win(winner == SiegeSide::Opponent);
    answer.mutable_my_info()->set_player_id(player.Id());
    // Creates an empty entry if the player has claimed nothing yet, and the list in the answer is
    // then empty.
    const auto& taken = siege.own.claims[player.Id()].points;
    answer.mutable_my_info()->mutable_taked_point_rewards()->Add(taken.begin(), taken.end());
}

// --- The end

// Returns a member's earned but unclaimed rewards, and marks them as claimed.
Items TakeTheRest(const SiegeSeason& season, SiegeFleet& own, const SiegeFleet& opponent, uint64_t member) {
    Items rest;
    const auto add = [&](const std::string& reward) { std::ranges::copy(GoodsOf(reward), std::back_inserter(rest)); };
    SiegeMember described;
    described.set_player_id(member);
    // Calls AddTasks directly instead of DescribeMember, which uses the current season. The siege
    // being closed here may belong to an earlier one, with another map.
    AddTasks(described, season, own, opponent);
    SiegeClaims& claims = own.claims[member];
    // Shares the claim sets with ClaimForPoints and ClaimForTask, so rewards taken by hand are
    // left out. A second call finds everything claimed and returns nothing.
    for (const auto& reward : PointRewardsOf(season, own))
        if (claims.points.insert(reward.need_points()).second) add(reward.reward());
    for (const auto rewards = TaskRewards(); const protocol::FleetPvpTaskReward& reward : rewards.list())
        for (const protocol::CommonTaskDetail& task : described.tasks())
            if (std::cmp_equal(task.task_base().task_id(), reward.id()) && task.is_finished() &&
                claims.tasks.insert(task.task_base().task_id()).second)
                add(reward.reward());
    return rest;
}

GATHERED(Handlers& handlers) {
    handlers.Add(ClaimForPoints);
    handlers.Add(ClaimForTask);
    handlers.Add(LoadResults);
}

}  // namespace

// May be called again for the same siege: the claims are marked the first time, so nothing remains
// and no second mail is sent.
void MailRestOfSiege(World& world, const SiegeSeason& season, SiegeFleet& own, const SiegeFleet& opponent) {
    const SiegeSide winner = WinnerOf(season, own, opponent);
    const char* outcome = winner == SiegeSide::Ally       ? "[mail]LOC_SYSMAIL_SIEGE_WON[/mail]"
                          : winner == SiegeSide::Opponent ? "[mail]LOC_SYSMAIL_SIEGE_LOST[/mail]"
                                                          : "[mail]LOC_SYSMAIL_SIEGE_DRAWN[/mail]";
    for (const auto& member : own.asMatched.members()) {
        Player* player = world.FindPlayer(member.player_id());
        // Leaves out members without a player record, strangers, and players who neither won an
        // attack nor had a team.
        if (!player || IsStranger(*player) || !HasTakenPart(own, player->Id())) continue;
        const Items rest = TakeTheRest(season, own, opponent, player->Id());
        if (!rest.empty())
            SendMail(*player, letter::Siege, rest,
                     {outcome, Utils::EscapeMarkup(opponent.asMatched.fleet().name()), std::to_string(own.points),
                      std::to_string(opponent.points)});
    }
}

SiegeMember DescribeMember(World& world, const SiegeFleet& fleet, uint64_t id) {
    const auto counts = fleet.members.find(id);
    // Starts from a copy of the stored counts, so the tasks added below do not end up in the siege
    // itself.
    SiegeMember described = counts == fleet.members.end() ? SiegeMember() : counts->second;
    described.set_player_id(id);
    // A fleet without an opponent gets no tasks, because their progress depends on both sides.
    if (fleet.opponent) AddTasks(described, SiegeNow(), fleet, world.Record<Sieges>().fleets.at(fleet.opponent));
    return described;
}

}  // namespace sandbox
