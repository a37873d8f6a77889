// Helpers for lists of the player's ships.
#pragma once

#include "ui/common/items/common_item_view.h"

namespace common {
class UI_Button_Ship_S_Multiply;
}
namespace ui {
class ComboBox;
}

class ShipItemData;

void FillShipOrders(ui::ComboBox& box);  // each index is a ShipsOrderType; keeps the current selection

void ShowOwnShip(common::UI_Button_Ship_S_Multiply& card, const std::shared_ptr<ShipItemData>& ship,
                 ItemStateType state);
