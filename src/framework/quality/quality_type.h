// The five tiers of how good, and how costly, the picture is.
#pragma once

#include "base/names.h"

ENUM(QualityTypeEnum, Low, Medium, High, Ultra, Extreme, Count)

inline bool IsQualityTier(QualityTypeEnum value) {
    return value >= QualityTypeEnum::Low && value < QualityTypeEnum::Count;
}
