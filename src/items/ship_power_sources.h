// Combat power from a ship's attributes, by source.
#pragma once

#include <array>
#include <functional>

#include "config/attribute_pow_calc.h"
#include "items/crew_item_data.h"

class ShipItemData;
struct raid_rank_info_raw;

class ShipPowerSources {
public:
    // Call the Init functions in this order. They set no values for ships without an id. `crews` and `rankData` may be
    // null.
    void InitShipBasicAttr(const ShipItemData& ship);
    void InitShipCrewAttr(const ShipItemData& ship, const CrewList* crews);
    void InitRaidAttr(const ShipItemData& ship, const raid_rank_info_raw* rankData);
    void InitMasteryAttr(const ShipItemData& ship);

    float BasicPower(const ShipItemData& ship) const;  // includes the power of the skills
    float TotalPower(const ShipItemData& ship) const { return BasicPower(ship) + AddedPower(); }
    // From 1 to 5. Grows with the power from crews, the Great Hall, raids and mastery.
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

    std::array<float, Attributes::EnumShipInfoAttrBaseCount> mCrewSetAttrValues{};

private:
    float AddedPower() const;
};
