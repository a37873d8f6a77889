/*
 * Converts reward columns of several tables into item lists. The drops of a level are built from
 * the drops of its NPCs and then merged by item id. Columns that contain a list as text are
 * parsed, by ParseItemList or, for temp_bag, by the loop below.
 */
#include "items/rewards.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "config/battle_npc_raw.h"
#include "config/campaign_info_raw.h"
#include "config/fleet_pvp_point_reward_raw.h"
#include "config/fleet_pvp_task_reward_raw.h"
#include "config/temp_bag_raw.h"
#include "items/item_kinds.h"

UniversalItemList GetDropResList(const battle_npc_raw& npc) {
    const std::pair<int, int> drops[] = {
        {npc.drop_1_id, npc.drop_1_count}, {npc.drop_2_id, npc.drop_2_count}, {npc.drop_3_id, npc.drop_3_count}};
    UniversalItemList items;
    // An id of 0 or less marks an unused drop column.
    for (const auto& [item, count] : drops)
        if (item > 0) items.push_back(std::make_shared<UniversalItemData>(item, count));
    return items;
}

UniversalItemList GetDropResList(int levelId, protocol::BattleModeType mode) {
    UniversalItemList all;
    const auto* npcs = battle_npc_raw::GetNPCListByLevelId(levelId, mode);
    if (!npcs) return all;
    for (battle_npc_raw* npc : *npcs)
        for (const auto& drop : GetDropResList(*npc)) {
            const auto same =
                std::ranges::find_if(all, [&](const auto& item) { return item->CfgId() == drop->CfgId(); });
            // Adding to the stored item changes no other list, because GetDropResList(*npc) has
            // just created these objects. If two NPCs drop 10 and 15 of one item, the list has one
            // entry with 25.
            if (same != all.end()) (*same)->Amount += drop->Amount;
            else all.push_back(drop);
        }
    return all;
}

CommonItemList RewardShow(const campaign_info_raw& chapter) {
    CommonItemList items;
    for (const int item : chapter.rewards_show) items.push_back(CommonItemData::CreateCommonItemData(item, 1));
    return items;
}

std::shared_ptr<CommonItemData> GetFirstShowItem(const campaign_info_raw& chapter, int hard) {
    const std::pair<int, int> items[] = {{chapter.show_item, chapter.show_item_count},
                                         {chapter.show_item2, chapter.show_item2_count},
                                         {chapter.show_item3, chapter.show_item3_count},
                                         {chapter.show_item4, chapter.show_item4_count}};
    // hard counts from 1, so 2 selects show_item2. The range is checked first, because the last
    // condition already reads the array.
    if (hard < 1 || hard > 4 || items[hard - 1].first < 1) return nullptr;
    return CommonItemData::CreateCommonItemData(items[hard - 1].first, items[hard - 1].second);
}

CommonItemList RewardList(const fleet_pvp_point_reward_raw& row) { return ParseItemList(row.reward); }
CommonItemList RewardList(const fleet_pvp_task_reward_raw& row) { return ParseItemList(row.reward); }

void temp_bag::GetRewardList(int id, CommonItemList& rewards) {
    const temp_bag_raw* row = id > 0 ? temp_bag_raw::GetData(id) : nullptr;
    if (!row || row->items.empty()) return;
    const auto parts = Split(row->items, ',');  // item, number, item, number…
    // The text "2,100,13,5" gives 100 of item 2 and 5 of item 13. An odd number of parts leaves
    // the last item without a number, hence the check of i + 1 below.
    for (size_t i = 0; i < parts.size(); i += 2) {
        const auto item = ToInt(parts[i]), count = ToInt(i + 1 < parts.size() ? parts[i + 1] : "");
        if (!item || !count)
            throw std::runtime_error(fmt::format("temp_bag_raw, row {}, items: cannot read {}", id, row->items));
        // Items that can't be created are left out here, whereas RewardShow keeps them as null.
        // Pairs added before an unreadable one stay in rewards when the exception leaves.
        if (auto reward = CommonItemData::CreateCommonItemData(*item, *count)) rewards.push_back(std::move(reward));
    }
}
