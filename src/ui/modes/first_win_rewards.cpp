/*
 * Fills a list with a package's first-win items, all in one state, and reports whether the package
 * had any.
 */
#include "ui/modes/first_win_rewards.h"

#include "engine/ui/list.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/items/fill_items.h"

bool ShowFirstWinRewards(ui::List& list, const FirstWinRewards& rewards) {
    const CommonItemList items = ItemsOfPackage(rewards.packageId);
    // Taken is tested first, so a reward with isTaken true and isUnlocked false still appears as
    // received.
    FillRewards(list, items,
                rewards.isTaken      ? ItemStateType::Received
                : rewards.isUnlocked ? ItemStateType::Normal
                                     : ItemStateType::Locked);
    return !items.empty();
}
