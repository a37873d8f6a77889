/*
 * Lets code hand over a ship without knowing the receiver's concrete type.
 */
#pragma once

#include <memory>

class ShipItemData;

struct ISetShipItemData {
    virtual ~ISetShipItemData() = default;
    virtual void SetShip(const std::shared_ptr<ShipItemData>& ship) = 0;  // null for none
};
