#include "config/crew_enchant_min_max_desc.h"

#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/l_items_raw.h"
#include "config/loc.h"

std::string crew_enchant_min_max_desc::LocalizationTitle() const {
    return Loc<l_items_raw>("LOC_CREW_EXPERTISE_NAME_TYPE_" + std::to_string(EnchantType));
}

std::string crew_enchant_min_max_desc::LocalizationDesc() const {
    return Loc<l_items_raw>("LOC_CREW_EXPERTISE_TYPE_" + std::to_string(EnchantType));
}

std::string crew_enchant_min_max_desc::LocalizationAttrChange() const {
    const int valueType = attribute_raw::GetBasicAttrShowType(AttrType) | (IsPercentValue ? 1 : 0);
    return fmt::format("{} +{} - {}", HotfixUtils::GetAttrLocName(AttrType),
                       HotfixUtils::GetAttrValueText(MinValue, valueType, false),
                       HotfixUtils::GetAttrValueText(MaxValue, valueType, true));
}
