// Kinds of rewards that wait in the temporary bag until the player takes them.
#pragma once

#include "config/item_list.h"
#include "config/temp_bag_columns.h"

struct temp_bag_raw : Record<temp_bag_raw, temp_bag_columns> {
    // Adds the items of a row. Other tables name rows in their reward_in_temp_bag columns, 0 for none.
    static void GetRewardList(int id, CommonItemList& rewards);
};
