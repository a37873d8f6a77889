// Reckons the combat power of a ship from what gives it attributes: itself, its crews, the Great Hall, the player's
// rank in raids, and its masteries.
#pragma once

#include <array>

#include "config/attribute_pow_calc.h"

class ShipItemData;
struct raid_rank_info_raw;

// For a ship of the player. Both tell whether its power has changed since it was last saved.
bool UpdatePowerImmediately(ShipItemData& ship);
bool TryUpdateShipPower(ShipItemData& ship);  // only when it is due

// After every change of a ship: the player's total follows, and it is saved.
void UpdatePowerImmediatelyAndSaveToLocalCache(ShipItemData& ship);

class ShipPowerCalculator {
public:
    static constexpr int kPlayersCups = -1;

    static ShipPowerCalculator& GetTempShipPowerCalculator();  // serves all: read it before anybody else reckons
    static void ClearTempShipPowerCalculator();

    // Store the power and its parts on the ship.
    void CalcShipAttrPower(ShipItemData& ship);
    void CalcNpcShipAttrPower(ShipItemData& ship, int cupNum);  // one that defends for a robot

    // Fill the sources. They stay empty for a ship without an id, and each needs those before it.
    void CollectShipAttr(const ShipItemData& ship, int cupNum, bool isPlayerShip);
    void InitShipBasicAttr(const ShipItemData& ship);
    void InitShipCrewAttr(const ShipItemData& ship);
    void InitHallAttr(const ShipItemData& ship);
    void InitRaidAttr(const ShipItemData& ship, const raid_rank_info_raw* rankData);
    void InitMasteryAttr(const ShipItemData& ship);

    attribute_pow_calc ShipBasicAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipCrewAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipHallAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipRaidAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipMasteryPower{Attributes::EnumShipInfoAttrBaseCount};

private:
    float Basic(EnumShipInfoAttr attr) const { return ShipBasicAttrPower.GetAttrValue(attr); }

    std::array<float, Attributes::EnumShipInfoAttrBaseCount> mCrewSetAttrValues{};  // what sets alone give
};
