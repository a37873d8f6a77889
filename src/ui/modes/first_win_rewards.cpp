#include "ui/modes/first_win_rewards.h"

#include "engine/ui/list.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/common_item_view.h"

bool ShowFirstWinRewards(ui::List& list, const FirstWinRewards& rewards) {
    const CommonItemList items = ItemsOfPackage(rewards.packageId);
    list.RemoveChildrenToPool();
    for (const auto& item : items) {
        ui::Object& button = *list.AddItemFromPool(item->CommonItemStateViewUrl());
        dynamic_cast<ICommonItemView&>(button).SetCommonItemData(item);
        if (auto* state = dynamic_cast<ICommonItemStateView*>(&button))
            state->SetStateType(rewards.isTaken      ? ItemStateType::Received
                                : rewards.isUnlocked ? ItemStateType::Normal
                                                     : ItemStateType::Locked);
    }
    return !items.empty();
}
