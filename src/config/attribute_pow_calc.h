// Sums up a ship's power from the values of its attributes.
#pragma once

#include <vector>

#include "config/attributes.h"

class attribute_pow_calc {
public:
    explicit attribute_pow_calc(int basicAttrEnumCount)
        : mAttrValues(basicAttrEnumCount), mBasicPowerValues(basicAttrEnumCount) {}

    void Clear() {
        std::fill(mAttrValues.begin(), mAttrValues.end(), 0.0f);
        std::fill(mBasicPowerValues.begin(), mBasicPowerValues.end(), 0.0f);
    }

    void SetAttrValue(int attrIndex, float attrValue, float powerFactor) {
        if (!Has(attrIndex)) return;
        mAttrValues[attrIndex] = attrValue;
        mBasicPowerValues[attrIndex] = attrValue * powerFactor;
    }
    float GetAttrValue(int attrIndex) const { return Has(attrIndex) ? mAttrValues[attrIndex] : 0; }
    float GetAttrValue(EnumShipInfoAttr shipAttrType) const { return GetAttrValue(static_cast<int>(shipAttrType)); }

    float GetTotalPowerValue() const {
        float total = 0;
        for (const float power : mBasicPowerValues) total += power;
        return total;
    }

    const std::vector<float>& AttrValues() const { return mAttrValues; }
    const std::vector<float>& PowerValues() const { return mBasicPowerValues; }

private:
    bool Has(int attrIndex) const { return attrIndex >= 0 && attrIndex < static_cast<int>(mAttrValues.size()); }

    std::vector<float> mAttrValues;
    std::vector<float> mBasicPowerValues;
};
