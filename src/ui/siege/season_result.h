// The state or result of the siege: both fleets' points and rewards, and the player's tasks.
#pragma once

#include <string>
#include <vector>

#include "items/item_list.h"

namespace FleetSiegeResult {

struct RewardInfo {
    int cid = 0;
    int costPoint = 0;
    bool isFinish = false;  // whether the fleet has enough points for the reward
    bool isAward = false;   // whether the player has already claimed the reward
    CommonItemList reward;
};

struct FleetInfo {
    std::string fleetName, fleetNameShort;  // empty without an opponent
    int point = 0;
    int rank = 0;
    std::vector<RewardInfo> rewardList;  // by ascending costPoint; at most four
};

struct TaskInfo {
    int cid = 0;  // id of the task's reward; 0 if it has none
    std::string title, description;
    int progress = 0, total = 0;
    bool isFinish = false, isAward = false;
    bool isPlayer = false;  // counts the player's own actions instead of the fleet's
    CommonItemList rewardList;
};

FleetInfo GetFleetInfo(bool isOpponent);
std::vector<RewardInfo> GetRewardInfo(int rank, int point);
std::vector<TaskInfo> GetDefenceTaskInfo();  // at most three
std::vector<TaskInfo> GetAttackTaskInfo();
TaskInfo GetTreasureBoxInfo();

}  // namespace FleetSiegeResult
