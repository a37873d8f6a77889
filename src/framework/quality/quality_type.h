/*
 * Names the quality tiers; IsQualityTier rejects Count, which only marks their end.
 */
#pragma once

#include "base/names.h"

ENUM(QualityTypeEnum, Low, Medium, High, Ultra, Extreme, Count)

inline bool IsQualityTier(QualityTypeEnum value) {
    return value >= QualityTypeEnum::Low && value < QualityTypeEnum::Count;
}
