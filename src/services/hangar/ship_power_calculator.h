// Reckons the combat power of a ship from what gives it attributes: itself, its crews, the Great Hall, the player's
// rank in raids, and its masteries.
#pragma once

#include "items/ship_power_sources.h"

class ShipItemData;

// For a ship of the player. Both tell whether its power has changed since it was last saved.
bool UpdatePowerImmediately(ShipItemData& ship);
bool TryUpdateShipPower(ShipItemData& ship);  // only when it is due

// After every change of a ship: the player's total follows, and it is saved.
void UpdatePowerImmediatelyAndSaveToLocalCache(ShipItemData& ship);

class ShipPowerCalculator : public ShipPowerSources {
public:
    static constexpr int kPlayersCups = -1;

    static ShipPowerCalculator& GetTempShipPowerCalculator();  // serves all: read it before anybody else reckons
    static void ClearTempShipPowerCalculator();

    // Store the power and its parts on the ship.
    void CalcShipAttrPower(ShipItemData& ship);
    void CalcNpcShipAttrPower(ShipItemData& ship, int cupNum);  // one that defends for a robot

    void CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip);
    void InitShipCrewAttr(const ShipItemData& ship);  // those aboard, unless she brings her own
    void InitHallAttr(const ShipItemData& ship);
};
