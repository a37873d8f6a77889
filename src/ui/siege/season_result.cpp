/*
 * Combines configuration with the server's siege data into the plain structures that the result
 * window shows. Fleets get their points, rank and point rewards; tasks get their text from a
 * target row, their rewards from a row chosen by map and rank, and their progress from the
 * player's own details. Nothing is cached, so each call reflects the data held at that moment.
 * Missing server data mostly leads to zero points or unset progress.
 */
#include "ui/siege/season_result.h"

#include "config/fleet_pvp_task_target_raw.h"
#include "config/loc.h"
#include "items/rewards.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/operator_data/fleet_siege_backstage_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/siege_state.h"

namespace FleetSiegeResult {
namespace {

constexpr size_t kRewards = 4, kTasksOfSide = 3;

// Unscoped, so that the values compare directly with the column.
enum Kind { Treasure, Defence, Attack };  // values of the column defend_or_attack

const FleetSiegeData& Known() { return Need(Service<FleetSiegeService>().Data().get(), "siege"); }

// Returns the fleet's state when it was matched with its opponent. Before that, returns the current state of the
// player's fleet, and null for the opponent.
const protocol::FleetInfo* FleetOf(bool isOpponent) {
    const auto& matched = isOpponent ? Known().OpponentFleet : Known().AllyFleet;
    if (matched) return &matched->FleetProto();
    const auto& own = Service<UserService>().Data().FleetInfo;
    return own && !isOpponent ? &*own : nullptr;
}

int PointsOf(bool isOpponent) {
    const auto pointsOf = [](const auto& part) { return part ? part->Point() : 0; };
    // Compares by stage order: up to the battle the running points count, after it the final
    // results. A part that hasn't arrived counts as 0 points.
    if (StageOfSiege() <= protocol::FbstBattle)
        return pointsOf(isOpponent ? Known().OpponentFleetPoint : Known().AllyFleetPoint);
    return pointsOf(isOpponent ? Known().OpponentResult : Known().AllyResult);
}

// --- Tasks

const fleet_pvp_task_reward_raw* RewardOf(const fleet_pvp_task_target_raw& target) {
    // The player's own fleet sets the rank for attack tasks too. Without a fleet, the rank is that
    // of 0 cups.
    const auto* fleet = FleetOf(false);
    const int rank = FleetSiegeHelper::GetFleetSiegeRank(fleet ? fleet->fleet_battle_cup() : 0);
    for (const auto& row :
         BackstageDataManager::Instance().GetData<FleetSiegeTaskBackstageData>().GetOriginalConfigList())
        if (row->rotation_id == MapOfSiege() && row->fleet_rank_id == rank && row->fleet_task_target == target.id)
            return row.get();
    return nullptr;
}

// Returns null if the server has not sent any details.
const protocol::CommonTaskDetail* DetailOf(const fleet_pvp_task_reward_raw& reward) {
    const auto& members = Known().AllyFleetMemberPoint;
    const auto* member = members ? members->GetPlayerPointDataByPlayerId(OwnPlayerId()) : nullptr;
    if (!member) return nullptr;
    // The server identifies a task by the id of its reward row, not of its target.
    const auto isIt = [&](const auto& task) { return task.task_base().task_id() == static_cast<uint32_t>(reward.id); };
    const auto found = std::ranges::find_if(member->tasks(), isIt);
    return found == member->tasks().end() ? nullptr : &*found;
}

bool IsAwarded(const fleet_pvp_task_target_raw& target) {
    const auto* reward = RewardOf(target);
    const auto* detail = reward ? DetailOf(*reward) : nullptr;
    // A task without a reward row or details counts as unclaimed, so its chain stops there.
    return detail && detail->is_awarded();
}

// Of each chain of tasks, only the first unclaimed one is visible. If all are claimed, it is the last one.
bool IsSeen(const fleet_pvp_task_target_raw& target) {
    // In a chain A, B, C with only A claimed, A is hidden as it has a successor, B is visible, and
    // C waits for B. Once all are claimed, C stays visible because nothing follows it.
    if (target.PreTask() && !IsAwarded(*target.PreTask())) return false;
    return target.BehindTaskList().empty() || !IsAwarded(target);
}

TaskInfo Describe(const fleet_pvp_task_target_raw& target) {
    TaskInfo info{.title = Loc(target.title),
                  .description = Loc(target.desc_name),
                  .total = static_cast<int>(target.progress_count),
                  .isPlayer = target.task_type == protocol::FbTaskProtectSelfBuildingSlot ||
                              target.task_type == protocol::FbTaskConqueredOpBuildingSlot};
    const auto* reward = RewardOf(target);
    // Without a row for this map and rank, only the texts, the total and isPlayer are filled in.
    if (!reward) return info;
    info.cid = reward->id;
    info.rewardList = RewardList(*reward);
    if (const auto* detail = DetailOf(*reward)) {
        info.progress = static_cast<int>(detail->task_base().progress_count());
        info.isFinish = detail->is_finished();
        info.isAward = detail->is_awarded();
    }
    return info;
}

std::vector<TaskInfo> GetTaskInfo(Kind kind) {
    std::vector<const fleet_pvp_task_target_raw*> targets;
    for (const fleet_pvp_task_target_raw* target : fleet_pvp_task_target_raw::GetDataList())
        if (target->defend_or_attack == kind && IsSeen(*target)) targets.push_back(target);
    // Sorted before the cut below, so the lowest task types win: types 5, 2, 2, 1 give 1, 2, 2.
    // Being stable, the sort keeps the configured order within a type.
    std::ranges::stable_sort(targets, {}, &fleet_pvp_task_target_raw::task_type);
    std::vector<TaskInfo> tasks;
    for (const fleet_pvp_task_target_raw* target : targets)
        if (tasks.size() < kTasksOfSide) tasks.push_back(Describe(*target));
    return tasks;
}

}  // namespace

FleetInfo GetFleetInfo(bool isOpponent) {
    const protocol::FleetInfo* fleet = FleetOf(isOpponent);
    // A missing fleet is treated as rank 1, so that it still gets a list of rewards.
    FleetInfo info{.point = PointsOf(isOpponent),
                   .rank = fleet ? FleetSiegeHelper::GetFleetSiegeRank(fleet->fleet_battle_cup()) : 1};
    if (fleet) {
        info.fleetName = fleet->name();
        info.fleetNameShort = fleet->tag();
    }
    info.rewardList = GetRewardInfo(info.rank, info.point);
    return info;
}

// Takes the first kRewards matching rows in configured order. With 250 points, a reward at 100 is
// finished and one at 300 is not. Claims are looked up by the points needed rather than by the
// row's id, and always in the player's own result; before that result exists, nothing counts as
// claimed.
std::vector<RewardInfo> GetRewardInfo(int rank, int point) {
    const auto& result = Known().AllyResult;
    std::vector<RewardInfo> rewards;
    for (const auto& row :
         BackstageDataManager::Instance().GetData<FleetSiegePointBackstageData>().GetOriginalConfigList())
        if (row->rotation_id == MapOfSiege() && row->rank_id == rank && rewards.size() < kRewards)
            rewards.push_back({.cid = row->id,
                               .costPoint = row->need_points,
                               .isFinish = point >= row->need_points,
                               .isAward = result && result->IsPointTaken(row->need_points),
                               .reward = RewardList(*row)});
    return rewards;
}

std::vector<TaskInfo> GetDefenceTaskInfo() { return GetTaskInfo(Defence); }
std::vector<TaskInfo> GetAttackTaskInfo() { return GetTaskInfo(Attack); }

TaskInfo GetTreasureBoxInfo() {
    const auto& targets = fleet_pvp_task_target_raw::GetDataList();
    // The first treasure target is the box. It bypasses IsSeen, so a claimed box is still
    // returned.
    const auto box = std::ranges::find(targets, Treasure, &fleet_pvp_task_target_raw::defend_or_attack);
    return box == targets.end() ? TaskInfo() : Describe(**box);
}

}  // namespace FleetSiegeResult
