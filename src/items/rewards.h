// What rows of the tables promise, as items: drops of enemies, rewards of chapters, of sieges and in the temporary bag.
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
UniversalItemList GetDropResList(int levelId, protocol::BattleModeType mode);  // of the whole level, each item once

CommonItemList RewardShow(const campaign_info_raw& chapter);  // one for each id, null for an unknown item
// On the chapter's card; may be null.
std::shared_ptr<CommonItemData> GetFirstShowItem(const campaign_info_raw& chapter, int hard);

// The operators publish such rows, too.
CommonItemList RewardList(const fleet_pvp_point_reward_raw& row);
CommonItemList RewardList(const fleet_pvp_task_reward_raw& row);

namespace temp_bag {
// Adds the items of a row. Other tables name rows in their reward_in_temp_bag columns, 0 for none.
void GetRewardList(int id, CommonItemList& rewards);
}  // namespace temp_bag
