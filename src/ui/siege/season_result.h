// How the siege of the open map stands or has ended: the points of both fleets with what they bring, and the player's
// tasks. Every call reads it anew.
#pragma once

#include <string>
#include <vector>

#include "items/item_list.h"

namespace FleetSiegeResult {

// What the operators promise for so many points.
struct RewardInfo {
    int cid = 0;
    int costPoint = 0;
    bool isFinish = false;  // the fleet has them
    bool isAward = false;   // the player has taken it
    CommonItemList reward;
};

struct FleetInfo {
    std::string fleetName, fleetNameShort;  // empty without an opponent
    int point = 0;
    int rank = 0;
    std::vector<RewardInfo> rewardList;  // ascending, at most four
};

struct TaskInfo {
    int cid = 0;  // 0: the operators reward no such task
    std::string title, description;
    int progress = 0, total = 0;
    bool isFinish = false, isAward = false;
    bool isPlayer = false;  // his own deeds count, not those of his fleet
    CommonItemList rewardList;
};

FleetInfo GetFleetInfo(bool isOpponent);
std::vector<RewardInfo> GetRewardInfo(int rank, int point);
std::vector<TaskInfo> GetDefenceTaskInfo();  // at most three, and so are the others
std::vector<TaskInfo> GetAttackTaskInfo();
TaskInfo GetTreasureBoxInfo();  // for the winners

}  // namespace FleetSiegeResult
