/*
 * Splits a ship's combat power into sources, each a table of attribute values with their weights.
 * The basic attributes come first, because the other sources turn their percentages into values by
 * multiplying with them. The crew step also leaves behind what the crew sets gave, which the
 * mastery step then raises. The power functions only add up what the Init functions have filled
 * in.
 */
#include "items/ship_power_sources.h"

#include <algorithm>

#include "config/attribute_raw.h"
#include "config/raid_rank_info_raw.h"
#include "items/ship_item_data.h"

// Sets a value for each attribute that counts towards the combat power.
void ShipPowerSources::Fill(attribute_pow_calc& source, const ShipItemData& ship,
                            const std::function<float(EnumShipInfoAttr)>& valueOf) {
    // Clears before the check of the id, so that a ship without one doesn't keep the values of the
    // ship before.
    source.Clear();
    if (ship.Id() == 0) return;
    // Attributes without a noticeable weight are skipped, and valueOf isn't called for them.
    for (int i = 0; i < Attributes::EnumShipInfoAttrBaseCount; ++i)
        if (const float factor = attribute_raw::sAttrPowerFactor[i]; factor > 0.00001f)
            source.SetAttrValue(i, valueOf(EnumShipInfoAttr(i)), factor);
}

void ShipPowerSources::InitShipBasicAttr(const ShipItemData& ship) {
    Fill(ShipBasicAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const float value = ship.GetShipBaseAttribute(attr);
        return value > 0.0001f ? value : 0;
    });
}

void ShipPowerSources::InitShipCrewAttr(const ShipItemData& ship, const CrewList* crews) {
    constexpr int kFixed = 0, kPercent = 1;
    // Reset even if there are no crews, or InitMasteryAttr would go on with the sets of an earlier
    // call.
    mCrewSetAttrValues.fill(0);
    if (!crews) return ShipCrewAttrPower.Clear();
    const std::vector<CrewSetInfo> sets = CrewItemData::GetSetInfos(*crews);
    Fill(ShipCrewAttrPower, ship, [&](EnumShipInfoAttr attr) {
        const float setFixed = GetSetAttributeChange(attr, kFixed, sets);
        const float setPercent = GetSetAttributeChange(attr, kPercent, sets);
        const float crewFixed = CrewItemData::GetAttributeChange(attr, kFixed, *crews);
        const float crewPercent = CrewItemData::GetAttributeChange(attr, kPercent, *crews);
        // With a basic value of 1000, a fixed bonus of 50 and a percentage of 0.1, the sets give
        // 50 + 1000 * 0.1 = 150.
        mCrewSetAttrValues[static_cast<int>(attr)] = setFixed + Basic(attr) * setPercent;
        return (setFixed + crewFixed) + Basic(attr) * (setPercent + crewPercent);
    });
}

void ShipPowerSources::InitRaidAttr(const ShipItemData& ship, const raid_rank_info_raw* rankData) {
    if (!rankData) return ShipRaidAttrPower.Clear();
    Fill(ShipRaidAttrPower, ship,
         [&](EnumShipInfoAttr attr) { return Basic(attr) * rankData->GetAttrPercentBonus(attr); });
}

void ShipPowerSources::InitMasteryAttr(const ShipItemData& ship) {
    const ShipMasteryInfoData* mastery = ship.MasteryInfoData();
    if (!mastery) return ShipMasteryPower.Clear();
    const float setBonus = mastery->GetCrewSetAttrPercentBonus();
    Fill(ShipMasteryPower, ship, [&](EnumShipInfoAttr attr) {
        float fixed = mastery->GetAttrFixedBonus(attr);
        // Mastery raises only the share of the crew sets, not that of the single crews: a bonus of
        // 0.2 on a set value of 150 adds 30.
        if (setBonus > 0.001f) fixed += setBonus * mCrewSetAttrValues[static_cast<int>(attr)];
        return Basic(attr) * mastery->GetAttrPercentBonus(attr) + fixed;
    });
}

float ShipPowerSources::BasicPower(const ShipItemData& ship) const {
    // The power of the skills belongs to the basic power, so it doesn't affect GrowthFactor.
    return ShipBasicAttrPower.GetTotalPowerValue() + ship.GetSkillsPower();
}

float ShipPowerSources::AddedPower() const {
    return ShipCrewAttrPower.GetTotalPowerValue() + ShipHallAttrPower.GetTotalPowerValue() +
           ShipRaidAttrPower.GetTotalPowerValue() + ShipMasteryPower.GetTotalPowerValue();
}

// An added power of 15000 gives 1 + 4 * 0.5 = 3; from 30000 on the factor stays at 5.
float ShipPowerSources::GrowthFactor() const { return 1 + 4 * std::clamp(AddedPower() / 30000, 0.0f, 1.0f); }
