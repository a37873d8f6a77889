// Calculates the combat power of a ship from all sources of attributes: the ship, its crews, the Great Hall, the
// player's raid rank, and masteries.
#pragma once

#include "items/ship_power_sources.h"

class ShipItemData;

// Update the power of a ship of the player. Both return whether it has changed since it was last saved.
bool UpdatePowerImmediately(ShipItemData& ship);
bool TryUpdateShipPower(ShipItemData& ship);  // does nothing unless an update is due

// Call it after every change of a ship. Also updates the player's total power, and saves it.
void UpdatePowerImmediatelyAndSaveToLocalCache(ShipItemData& ship);

class ShipPowerCalculator : public ShipPowerSources {
public:
    static constexpr int kPlayersCups = -1;

    static ShipPowerCalculator& GetTempShipPowerCalculator();  // shared: read the results before the next calculation
    static void ClearTempShipPowerCalculator();

    // Both functions calculate the power and its parts, and store them in the ship.
    void CalcShipAttrPower(ShipItemData& ship);
    void CalcNpcShipAttrPower(ShipItemData& ship, int cupNum);  // for a ship that defends a robot player

    void CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip);
    void InitShipCrewAttr(const ShipItemData& ship);  // the ship's own list of crews, or those from CrewService
    void InitHallAttr(const ShipItemData& ship);
};
