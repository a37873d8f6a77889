/*
 * Turns the rows of a crew set into skills, ids of attribute changes, and sums of those changes.
 * The sums start from GetAttrBonus and look up one table row per id; an id without a row adds
 * nothing. Fixed amounts and percentages are kept apart throughout, because they cannot be added
 * to each other.
 */
#include "items/crew_set.h"

#include "config/change_attributes_raw.h"
#include "config/crews_set_info_raw.h"

std::vector<int> CrewSetInfo::PassiveBonus() const {
    std::vector<int> skills;
    for (const crews_set_info_raw* row : SetInfoRawList)
        skills.insert(skills.end(), row->set_passive_bonus1.begin(), row->set_passive_bonus1.end());
    return skills;
}

std::vector<int> CrewSetInfo::GetAttrBonus() const {
    std::vector<int> changes;
    // Repeated rows are kept, so a row that is listed twice in SetInfoRawList counts twice in the
    // sums.
    for (const crews_set_info_raw* row : SetInfoRawList)
        changes.insert(changes.end(), row->set_attr_bonus.begin(), row->set_attr_bonus.end());
    return changes;
}

float CrewSetInfo::GetAttributeChange(EnumShipInfoAttr attrType) const {
    float sum = 0;
    for (const int id : GetAttrBonus())
        if (change_attributes_raw* change = change_attributes_raw::GetData(id))
            sum += change->GetShipAttributeChange(attrType);
    return sum;
}

float CrewSetInfo::GetAttributePercentChange(EnumShipInfoAttr attrType) const {
    float sum = 0;
    for (const int id : GetAttrBonus())
        if (change_attributes_raw* change = change_attributes_raw::GetData(id))
            sum += change->GetShipAttributeChangePercent(attrType);
    return sum;
}

float GetSetAttributeChange(EnumShipInfoAttr attrType, int valueType, const std::vector<CrewSetInfo>& sets) {
    float sum = 0;
    for (const CrewSetInfo& set : sets) {
        // A value type other than 0 and 1 leaves the sum at 0.
        if (valueType == 0) sum += set.GetAttributeChange(attrType);
        if (valueType == 1) sum += set.GetAttributePercentChange(attrType);
    }
    return sum;
}

void CollectSetAttrModifiers(std::span<float> fixed, std::span<float> percent, const std::vector<CrewSetInfo>& sets) {
    for (const CrewSetInfo& set : sets)
        for (const int id : set.GetAttrBonus())
            if (change_attributes_raw* change = change_attributes_raw::GetData(id)) {
                const std::span<float> target = change->IsPercentValue() ? percent : fixed;
                const auto attribute = static_cast<size_t>(change->ShipAttrType());
                // A negative attribute would become a huge index here, so this one check drops it
                // as well as those past the end.
                if (attribute < target.size()) target[attribute] += change->value;
            }
}
