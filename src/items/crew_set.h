// Crew sets: bonuses for several crews of the same set on a ship.
#pragma once

#include "config/attributes.h"

#include <span>
#include <vector>

struct crews_set_info_raw;

enum class CrewSetBonusType {
    MULTI_CREWS_ONE_BONUS,  // one bonus, applied several times if there are enough crews
    MULTI_CREW_MULTI_BONUS  // several bonuses, each applied once
};

struct CrewSetInfo {
    int SetType = 0;
    CrewSetBonusType SetBonusType = CrewSetBonusType::MULTI_CREWS_ONE_BONUS;
    std::vector<crews_set_info_raw*> SetInfoRawList;

    std::vector<int> PassiveBonus() const;  // skills for the ship, at level 1
    std::vector<int> GetAttrBonus() const;  // ids of change_attributes rows
    float GetAttributeChange(EnumShipInfoAttr attrType) const;
    float GetAttributePercentChange(EnumShipInfoAttr attrType) const;
};

// Sums for all sets: fixed amounts for value type 0, percentages for 1.
float GetSetAttributeChange(EnumShipInfoAttr attrType, int valueType, const std::vector<CrewSetInfo>& sets);

// The arrays are indexed by basic attribute.
void CollectSetAttrModifiers(std::span<float> fixed, std::span<float> percent, const std::vector<CrewSetInfo>& sets);
