#include "ui/mini_game/reward_items.h"

#include "config/item_package_raw.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/common_item_view.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived) {
    CommonItemList items;
    CollectCommonItemsFromPackage(item_package_raw::GetData(packageId), items);
    const auto urlOf = Unguarded([items](int index) { return items[index]->CommonItemStateViewUrl(); });
    const auto fill = Unguarded([items, isReceived](int index, ui::Object& button) {
        auto& view = dynamic_cast<ICommonItemView&>(button);
        view.SetCommonItemData(items[index]);
        view.SetStyleType(ItemStyleType::Normal);
        view.SetCommonItemTipsType(CommonItemTipsType::Default);
        view.AddShowCommonItemTipsListener(&UICommonItemBaseToast::StandAbove);
        dynamic_cast<ICommonItemStateView&>(button).SetStateType(isReceived ? ItemStateType::Received
                                                                            : ItemStateType::Normal);
    });
    list.FillRows(static_cast<int>(items.size()), urlOf, fill);
}
