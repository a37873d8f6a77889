#include "config/crew_enchant_info_raw.h"

#include <fmt/core.h>

#include "base/log.h"
#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/change_attributes_raw.h"
#include "framework/assets/asset_paths.h"

namespace {

std::map<int, crew_enchant_min_max_desc> rangeByType;

change_attributes_raw& EnchantValue(int id) {
    return Need(change_attributes_raw::GetData(id), "value of an enchantment");
}

std::string ValueText(const change_attributes_raw& change, int showType, bool needPercentSymbol) {
    return HotfixUtils::GetAttrValueText(change.value, showType | change.type, needPercentSymbol);
}

}  // namespace

// Expects the values to be sorted from the weakest to the strongest.
void crew_enchant_info_raw::ForceInit() {
    rangeByType.clear();
    for (const crew_enchant_info_raw* row : GetDataList()) {
        if (row->type < 1 || row->attr_value.empty()) continue;
        const change_attributes_raw& first = EnchantValue(row->attr_value.front());
        const auto [range, isNew] = rangeByType.try_emplace(row->type);
        if (isNew) range->second = {row->type, first.ShipAttrType(), first.value, 0, first.IsPercentValue()};
        range->second.MaxValue = EnchantValue(row->attr_value.back()).value;
    }
}

const std::map<int, crew_enchant_min_max_desc>& crew_enchant_info_raw::EnchantTypeDesc() { return rangeByType; }

std::string crew_enchant_info_raw::GetEnchantIconPath(int enchantType) {
    return fmt::format("{}42/{}", GlobalDefine::UI_ITEM_ICON_PATH, enchantType);
}

int crew_enchant_info_raw::GetMaxAttrValue(int crewStar, int attrType) {
    const auto* row =
        GetFirstDataIf([&](const auto& one) { return one.star == crewStar && one.attr_type == attrType; });
    return row && !row->attr_value.empty() ? row->attr_value.back() : 0;
}

std::string crew_enchant_info_raw::GetAttrDesc() const {
    if (attr_value.empty()) return "";
    const change_attributes_raw& weakest = EnchantValue(attr_value.front());
    const change_attributes_raw& strongest = EnchantValue(attr_value.back());
    const int showType = attribute_raw::GetBasicAttrShowType(weakest.ShipAttrType());
    const std::string upper = ValueText(strongest, showType, true);
    return attr_value.size() == 1 ? upper : fmt::format("{} - {}", ValueText(weakest, showType, false), upper);
}
