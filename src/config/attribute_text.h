#pragma once

#include <string>

#include "config/attributes.h"

namespace HotfixUtils {

std::string GetAttrLocName(EnumShipInfoAttr type);

// valueType 0: an absolute value; otherwise a fraction shown as a percentage.
std::string GetAttrValueText(float value, int valueType, bool needPercentSymbol);

}  // namespace HotfixUtils
