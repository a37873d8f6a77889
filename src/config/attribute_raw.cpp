#include "config/attribute_raw.h"

#include <algorithm>

namespace {

struct {
    std::vector<attribute_raw*> basic, inShipView, inUpgradeView;
} lists;

decltype(lists)& Lists() {
    if (lists.basic.empty()) attribute_raw::ForceInit();
    return lists;
}

}  // namespace

void attribute_raw::ForceInit() {
    lists = {};
    for (attribute_raw* row : GetDataList()) {
        if (!row->not_exist_in_table) lists.basic.push_back(row);
        if (row->crewinfo_show) lists.inShipView.push_back(row);
        if (row->upgrade_in_function > 0) lists.inUpgradeView.push_back(row);
    }
    std::ranges::stable_sort(lists.inUpgradeView, {}, &attribute_raw::order);

    sAttrPowerFactor.fill(0);
    for (size_t i = 0; i < std::min(sAttrPowerFactor.size(), lists.basic.size()); ++i)
        sAttrPowerFactor[i] = lists.basic[i]->attr_power;
}

const std::vector<attribute_raw*>& attribute_raw::GetBasicAttrRawList() { return Lists().basic; }
const std::vector<attribute_raw*>& attribute_raw::GetShowInShipViewAttrRawList() { return Lists().inShipView; }
const std::vector<attribute_raw*>& attribute_raw::GetShowInUpgradeViewAttrRawList() { return Lists().inUpgradeView; }

int attribute_raw::GetBasicAttrShowType(EnumShipInfoAttr basicAttrType) {
    const auto& basic = GetBasicAttrRawList();
    const auto index = static_cast<size_t>(basicAttrType);
    return index < std::min<size_t>(basic.size(), Attributes::EnumShipInfoAttrBaseCount) ? basic[index]->show_type : 0;
}
