/*
 * Puts reward items into a single loader or a list, and makes ship cards close the pop-up that
 * shows them.
 */
#include "ui/battle_pass/pass_items.h"

#include "items/common_item_data.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/items/button_ship_s.h"
#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window.h"

namespace {

void HideAtShip(ui::Object* button, const CommonItemData& item, UIWindow& window) {
    // Both tests are needed: the button must be a ship card, and the item on it must be a ship.
    if (auto* card = dynamic_cast<common::UI_Button_Ship_S*>(button);
        card && item.ItemType() == protocol::ITEM_TYPE_Ship)
        card->RegistExtraClickEvent(Guard(&window, [&window] { window.Hide(); }));
}

}  // namespace

void ShowPassItem(ui::Loader& loader, const std::shared_ptr<CommonItemData>& item, UIWindow& window) {
    loader.SetUrl(item->CommonItemViewUrl());
    dynamic_cast<ICommonItemView&>(*loader.Content()).SetCommonItemData(item);
    HideAtShip(loader.Content(), *item, window);
}

void FillPassItems(ui::List& list, const CommonItemList& items, UIWindow& window) {
    FillItems(list, items);
    // Runs after FillItems, which creates the buttons, and relies on button i showing item i.
    for (int i = 0; i < std::ssize(items); ++i) HideAtShip(list.ItemAt(i), *items[i], window);
}
