// The card of a ship that is in a slot or being dragged.
#pragma once

#include <memory>

class ShipItemData;

namespace common {
class UI_Button_Ship_S;
}

namespace ui {
class Loader;
}

// A long press on the card shows the ship's details. A null ship empties the loader and returns null.
common::UI_Button_Ship_S* ShowSlotCard(ui::Loader& loader, const std::shared_ptr<ShipItemData>& ship);
