// The attributes of ships as the player reads them.
#pragma once

#include <string>

#include "config/attributes.h"

namespace HotfixUtils {

std::string GetAttrLocName(EnumShipInfoAttr type);

// valueType 0: an absolute value, else a fraction that is shown as a percentage.
std::string GetAttrValueText(float value, int valueType, bool needPercentSymbol);

}  // namespace HotfixUtils
