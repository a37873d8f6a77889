#include "config/attribute_text.h"

#include <cmath>

#include "base/text.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "framework/text/number_text.h"

std::string HotfixUtils::GetAttrLocName(EnumShipInfoAttr type) {
    return Loc<l_ships_raw>("LOC_ATTR_" + EnumName(type));
}

std::string HotfixUtils::GetAttrValueText(float value, int valueType, bool needPercentSymbol) {
    if (valueType == 0) return Utils::ToThousand(std::nearbyint(value));
    if (needPercentSymbol) return Format("{0:P0}", value);
    return std::to_string(std::lrint(value * 100));
}
