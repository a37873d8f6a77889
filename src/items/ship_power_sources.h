// What a ship's attributes are worth in combat power, by where they come from. Clients reckon with it what they show,
// and the sandbox what it tells of captains whom nobody plays.
#pragma once

#include <array>
#include <functional>

#include "config/attribute_pow_calc.h"
#include "items/crew_item_data.h"

class ShipItemData;
struct raid_rank_info_raw;

class ShipPowerSources {
public:
    // Fill the sources. They stay empty for a ship without an id, and each needs those before it. Null is nobody.
    void InitShipBasicAttr(const ShipItemData& ship);
    void InitShipCrewAttr(const ShipItemData& ship, const CrewList* crews);
    void InitRaidAttr(const ShipItemData& ship, const raid_rank_info_raw* rankData);
    void InitMasteryAttr(const ShipItemData& ship);

    float BasicPower(const ShipItemData& ship) const;  // with that of her skills
    float TotalPower(const ShipItemData& ship) const { return BasicPower(ship) + AddedPower(); }
    // The more the player has added to a ship, the more all of it counts: up to five times.
    float GrowthFactor() const;

    attribute_pow_calc ShipBasicAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipCrewAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipHallAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipRaidAttrPower{Attributes::EnumShipInfoAttrBaseCount};
    attribute_pow_calc ShipMasteryPower{Attributes::EnumShipInfoAttrBaseCount};

protected:
    static void Fill(attribute_pow_calc& source, const ShipItemData& ship,
                     const std::function<float(EnumShipInfoAttr)>& valueOf);
    float Basic(EnumShipInfoAttr attr) const { return ShipBasicAttrPower.GetAttrValue(attr); }

    std::array<float, Attributes::EnumShipInfoAttrBaseCount> mCrewSetAttrValues{};  // what sets alone give

private:
    float AddedPower() const;
};
