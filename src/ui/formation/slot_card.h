// A ship's card in a slot, or under the finger.
#pragma once

#include <memory>

class ShipItemData;

namespace common {
class UI_Button_Ship_S;
}

namespace ui {
class Loader;
}

// Holding it tells about the ship. Without a ship the loader is emptied, and there is no card.
common::UI_Button_Ship_S* ShowSlotCard(ui::Loader& loader, const std::shared_ptr<ShipItemData>& ship);
