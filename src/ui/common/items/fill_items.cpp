/*
 * Connects a list of items to a UI list through two callbacks: one names the component for a row,
 * the other fills it through ICommonItemView.
 */
#include "ui/common/items/fill_items.h"

#include "items/common_item_data.h"
#include "ui/common/UI_EmptyCell.h"

void FillItems(ui::List& list, const CommonItemList& items, ItemStyleType style, CommonItemTipsType tips,
               const ui::Fillers& fillers) {
    const auto urlOf = Unguarded([items](int index) { return items[index]->CommonItemViewUrl(); });
    // Captures the items, style and tips by value, so that the callback does not depend on the
    // caller's variables.
    const auto fill = Unguarded([=](int index, ui::Object& button) {
        auto& view = dynamic_cast<ICommonItemView&>(button);
        view.SetCommonItemData(items[index]);
        view.SetStyleType(style);
        view.SetCommonItemTipsType(tips);
    });
    list.FillRows(static_cast<int>(items.size()), urlOf, fill, fillers);
}

ui::Fillers EmptyCells(int atLeast, int multipleOf) { return {common::UI_EmptyCell::kUrl, atLeast, multipleOf}; }
