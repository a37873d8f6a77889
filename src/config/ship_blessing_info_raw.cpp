#include "config/ship_blessing_info_raw.h"

#include <fmt/format.h>

#include <algorithm>

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "framework/assets/asset_paths.h"

namespace {

constexpr const char* kRarityColors[] = {"#999999", "#71D36C", "#4088F5", "#BE21E3", "#FCB335", "#FB6D43"};

std::string BlessingText(const std::string& key) { return Loc<l_ship_skills_raw>(key); }

}  // namespace

std::string ship_blessing_info_raw::IconPath() const {
    return fmt::format("{}{}", GlobalDefine::UI_SHIP_BLESSING_ICON_PATH, id);
}
std::string ship_blessing_info_raw::LocalizedName() const { return BlessingText(name); }
std::string ship_blessing_info_raw::LocalizedDesc() const { return BlessingText(desc); }
std::string ship_blessing_info_raw::LocalizedColoredName() const {
    return fmt::format("[color={}]{}[/color]", kRarityColors[std::clamp(rarity_limit, 1, 6) - 1], LocalizedName());
}

std::string ship_blessing_info_raw::GetBlessingTypeName(int type) {
    return BlessingText(fmt::format("LOC_BLESSING_TYPE_NAME_{}", type));
}

bool ship_blessing_info_raw::IsAvailableRarity(int rarity) {
    return GetFirstDataIf([&](const auto& row) { return row.rarity_limit <= rarity; }) != nullptr;
}

std::vector<int> ship_blessing_info_raw::GetBlessingTypeList(std::unordered_set<int>& enabledBlessingTypes) {
    enabledBlessingTypes.clear();
    std::vector<int> types;
    for (const ship_blessing_info_raw* row : GetDataList()) {
        if (std::ranges::find(types, row->type) == types.end()) types.push_back(row->type);
        if (row->Enabled()) enabledBlessingTypes.insert(row->type);
    }
    return types;
}

std::vector<ship_blessing_info_raw*> ship_blessing_info_raw::GetBlessingInfoList(int type) {
    return GetDataListIf([&](const auto& row) { return row.type == type; });
}
