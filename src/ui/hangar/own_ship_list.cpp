/*
 * Fills the box for the ship order and sets up a ship's card the same way for the lists that share
 * these helpers.
 */
#include "ui/hangar/own_ship_list.h"

#include "engine/ui/combo_box.h"
#include "items/ship_item_data.h"
#include "ui/common/items/ship_button_wrappers.h"
#include "ui/formation/ship_order_view.h"

void FillShipOrders(ui::ComboBox& box) {
    // Read before SetItems, so that replacing the names can't lose it. A negative index, meaning
    // no selection, becomes 0, the first order.
    const int chosen = std::max(0, box.SelectedIndex());
    box.SetItems(NamesOfShipOrders());
    box.SetSelectedIndex(chosen);
}

void ShowOwnShip(common::UI_Button_Ship_S_Multiply& card, const std::shared_ptr<ShipItemData>& ship,
                 ItemStateType state) {
    card.SetCommonItemData(ship);
    card.SetCommonItemTipsType(CommonItemTipsType::None);
    card.SetStateType(state);
    card.ShowFusionState(true);
    card.ShowLikeState(true);
    card.ShowLockState(true);
}
