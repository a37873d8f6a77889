// What the lists of the player's own ships have in common.
#pragma once

#include "ui/common/items/common_item_view.h"

namespace common {
class UI_Button_Ship_S_Multiply;
}
namespace ui {
class ComboBox;
}

class ShipItemData;

void FillShipOrders(ui::ComboBox& box);  // its index is a ShipsOrderType, and stays

// With her marks, and without tips on a tap.
void ShowOwnShip(common::UI_Button_Ship_S_Multiply& card, const std::shared_ptr<ShipItemData>& ship,
                 ItemStateType state);
