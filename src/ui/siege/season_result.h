// The state or result of the siege: the points and rewards of both fleets, and the player's tasks. Every call reads the
// current data.
#pragma once

#include <string>
#include <vector>

#include "items/item_list.h"

namespace FleetSiegeResult {

// Reward for a number of points, as published by the operators.
struct RewardInfo {
    int cid = 0;
    int costPoint = 0;
    bool isFinish = false;  // the fleet has enough points
    bool isAward = false;   // already claimed by the player
    CommonItemList reward;
};

struct FleetInfo {
    std::string fleetName, fleetNameShort;  // empty without an opponent
    int point = 0;
    int rank = 0;
    std::vector<RewardInfo> rewardList;  // ascending, at most four
};

struct TaskInfo {
    int cid = 0;  // 0 if the operators publish no reward for the task
    std::string title, description;
    int progress = 0, total = 0;
    bool isFinish = false, isAward = false;
    bool isPlayer = false;  // counts only the player's own actions, not those of the fleet
    CommonItemList rewardList;
};

FleetInfo GetFleetInfo(bool isOpponent);
std::vector<RewardInfo> GetRewardInfo(int rank, int point);
std::vector<TaskInfo> GetDefenceTaskInfo();  // at most three, like the attack tasks
std::vector<TaskInfo> GetAttackTaskInfo();
TaskInfo GetTreasureBoxInfo();  // the treasure, which only the winners get

}  // namespace FleetSiegeResult
