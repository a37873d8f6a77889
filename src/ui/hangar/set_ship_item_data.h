// A window or a page that is about one of the player's ships, and can be told which.
#pragma once

#include <memory>

class ShipItemData;

struct ISetShipItemData {
    virtual ~ISetShipItemData() = default;
    virtual void SetShip(const std::shared_ptr<ShipItemData>& ship) = 0;  // null for none
};
