#include "ui/common/items/fill_items.h"

#include "items/common_item_data.h"
#include "ui/common/UI_EmptyCell.h"

void FillItems(ui::List& list, const CommonItemList& items, ItemStyleType style, CommonItemTipsType tips,
               const ui::Fillers& fillers) {
    const auto urlOf = Unguarded([items](int index) { return items[index]->CommonItemViewUrl(); });
    const auto fill = Unguarded([=](int index, ui::Object& button) {
        auto& view = dynamic_cast<ICommonItemView&>(button);
        view.SetCommonItemData(items[index]);
        view.SetStyleType(style);
        view.SetCommonItemTipsType(tips);
    });
    list.FillRows(static_cast<int>(items.size()), urlOf, fill, fillers);
}

void FillRewards(ui::List& list, const CommonItemList& rewards, ItemStateType state) {
    const auto urlOf = Unguarded([rewards](int index) { return rewards[index]->CommonItemStateViewUrl(); });
    const auto fill = Unguarded([rewards, state](int index, ui::Object& button) {
        dynamic_cast<ICommonItemView&>(button).SetCommonItemData(rewards[index]);
        dynamic_cast<ICommonItemStateView&>(button).SetStateType(state);
    });
    list.FillRows(static_cast<int>(rewards.size()), urlOf, fill);
}

ui::Fillers EmptyCells(int atLeast, int multipleOf) { return {common::UI_EmptyCell::kUrl, atLeast, multipleOf}; }
