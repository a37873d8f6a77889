// Calculates a ship's combat power from its attributes, crews and masteries, and the player's bonuses.
#pragma once

#include "items/ship_power_sources.h"

class ShipItemData;

// Calculates the ship's power. Returns true if the new power must be saved.
bool UpdatePowerImmediately(ShipItemData& ship);
bool TryUpdateShipPower(ShipItemData& ship);

// Call it after every change of a ship.
void UpdatePowerImmediatelyAndSaveToLocalCache(ShipItemData& ship);

class ShipPowerCalculator : public ShipPowerSources {
public:
    static constexpr int kPlayersCups = -1;

    static ShipPowerCalculator& GetTempShipPowerCalculator();  // shared: read the results before the next calculation
    static void ClearTempShipPowerCalculator();

    // Stores the power and its parts in the ship.
    void CalcShipAttrPower(ShipItemData& ship);
    void CalcNpcShipAttrPower(ShipItemData& ship, int cupNum);  // for a ship of a computer player with cupNum cups

    void CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip);
    void InitShipCrewAttr(const ShipItemData& ship);
    void InitHallAttr(const ShipItemData& ship);
};
