// Rewards from table rows, as items.
#pragma once

#include "items/item_list.h"

struct battle_npc_raw;
struct campaign_info_raw;
struct fleet_pvp_point_reward_raw;
struct fleet_pvp_task_reward_raw;
namespace protocol {
enum BattleModeType : int;
}

UniversalItemList GetDropResList(const battle_npc_raw& npc);
UniversalItemList GetDropResList(int levelId, protocol::BattleModeType mode);  // all drops of a level, each item once

CommonItemList RewardShow(const campaign_info_raw& chapter);  // one of each item; unknown items are null in the list
// Returns the reward shown on the chapter's card, or null.
std::shared_ptr<CommonItemData> GetFirstShowItem(const campaign_info_raw& chapter, int hard);

CommonItemList RewardList(const fleet_pvp_point_reward_raw& row);
CommonItemList RewardList(const fleet_pvp_task_reward_raw& row);

namespace temp_bag {
// Adds the items of the temp_bag row with this id. An id of 0 means no row.
void GetRewardList(int id, CommonItemList& rewards);
}  // namespace temp_bag
