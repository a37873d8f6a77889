#include "config/ship_info_raw.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/text.h"
#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/item_package_raw.h"
#include "config/l_ship_desc_raw.h"
#include "config/l_ships_raw.h"
#include "config/loc.h"
#include "config/ship_levelup_stat_raw.h"
#include "config/ship_special_attributes_raw.h"
#include "config/skill_info_raw.h"
#include "config/system_config.h"
#include "framework/assets/asset_paths.h"
#include "protocol/item/item_types.pb.h"

namespace {

template <class T>
const T& ValueOf(const ship_info_columns& row, const ConfigColumn& column) {
    return *reinterpret_cast<const T*>(reinterpret_cast<const char*>(&row) + column.offset);
}

// For the columns prefix1, prefix2… returns pairs of the column's number and the id in it. Skips columns without an id.
std::vector<std::pair<int, int>> NumberedIds(const ship_info_columns& row, std::string_view prefix) {
    std::vector<std::pair<int, int>> ids;
    for (const ConfigColumn& column : ship_info_columns::kTable.columns) {
        const std::string_view name = column.name;
        if (!name.starts_with(prefix) || column.type != ConfigColumn::Int) continue;
        const auto number = ToInt(name.substr(prefix.size()));
        if (const int id = ValueOf<int32_t>(row, column); number && id > 0) ids.emplace_back(*number, id);
    }
    return ids;
}

}  // namespace

std::string ship_info_raw::PrefabPath() const { return GlobalDefine::SHIP_BODY_PREFAB_PATH + prefab_name; }
std::string ship_info_raw::IconPath() const {
    return fmt::format("{}{}/{}", GlobalDefine::UI_ITEM_ICON_PATH, static_cast<int>(protocol::ITEM_TYPE_Ship),
                       ship_icon);
}
std::string ship_info_raw::LargeIconPath() const { return GlobalDefine::UI_SHIP_L_ICON_PATH + ship_icon; }
std::string ship_info_raw::ShipTypeIconPath() const { return fmt::format("ui://LobbyRGBA/ship_type_{}", ship_type); }
std::string ship_info_raw::ShipColorIconPath() const {
    return fmt::format("{}{}", GlobalDefine::UI_SHIP_COLOR_PATH, color_type);
}
std::string ship_info_raw::ShipNationIconPath() const {
    return fmt::format("{}{}", GlobalDefine::UI_SHIP_NATION_PATH, nation);
}

std::string ship_info_raw::LocalizationName() const { return Loc<l_ships_raw>(ship_name); }
std::string ship_info_raw::LocalizationDesc() const { return Loc<l_ship_desc_raw>(ship_desc); }
std::string ship_info_raw::LocalizationTag() const { return Loc(fmt::format("LOC_SHIP_TAG_{}", tag)); }

bool ship_info_raw::IsHighRarity() const { return rarity >= SystemConfig::ShipHighRarity; }

const std::vector<skill_info_raw*>& ship_info_raw::GetSkills() {
    if (!mSkills) {
        mSkills.emplace();
        for (const auto& [number, id] : NumberedIds(*this, "skill"))
            if (skill_info_raw* skill = skill_info_raw::GetData(id)) mSkills->push_back(skill);
    }
    return *mSkills;
}

std::vector<ShipSpecialAttribute> ship_info_raw::GetSpecialAttributes() const {
    std::vector<ShipSpecialAttribute> traits;
    for (const auto& [rank, id] : NumberedIds(*this, "trait_"))
        traits.push_back({rank, ship_special_attributes_raw::GetData(id)});
    return traits;
}

item_package_raw* ship_info_raw::GetUpgradeRankCostPackageRaw(int currentRank) const {
    for (const auto& [rank, id] : NumberedIds(*this, "cost_rank_"))
        if (rank == currentRank) return item_package_raw::GetData(id);
    return nullptr;
}

const std::map<EnumShipInfoAttr, ShipUpgradeAttrInfo>& ship_info_raw::UpgradeAttrInfos() {
    if (mUpgradeAttrInfoDic.empty())
        for (attribute_raw* attribute : attribute_raw::GetBasicAttrRawList())
            for (const ConfigColumn& column : kTable.columns)
                if (column.name == attribute->attr_name && column.type == ConfigColumn::Float) {
                    const EnumShipInfoAttr type = Attributes::IntToEnum(attribute->id);
                    mUpgradeAttrInfoDic[type] = {type, attribute, ValueOf<float>(*this, column)};
                }
    return mUpgradeAttrInfoDic;
}

ShipUpgradeAttrInfo ship_info_raw::GetUpgradeAttrInfo(EnumShipInfoAttr attrType) {
    const auto& infos = UpgradeAttrInfos();
    const auto found = infos.find(attrType);
    return found == infos.end() ? ShipUpgradeAttrInfo() : found->second;
}

std::vector<ShipUpgradeAttrInfo> ship_info_raw::GetUpgradeAttrInfoList() {
    std::vector<ShipUpgradeAttrInfo> growing;
    for (const auto& [type, info] : UpgradeAttrInfos())
        if (info.AttributeRaw->upgrade_in_function >= 1) growing.push_back(info);
    std::ranges::stable_sort(growing, {}, [](const ShipUpgradeAttrInfo& info) { return info.AttributeRaw->order; });
    return growing;
}

float ShipUpgradeAttrInfo::GetValue(int rank, int level) const {
    return mBaseValue * ship_levelup_stat_raw::GetLevelUpMultiplier(rank, level);
}

std::string ShipUpgradeAttrInfo::Name() const { return HotfixUtils::GetAttrLocName(AttrType); }

std::string ShipUpgradeAttrInfo::Url() const {
    return GlobalDefine::UI_SHIP_ATTRIBUTE_PATH + Lower(EnumName(AttrType));
}

std::string ShipSpecialAttribute::Icon() const {
    return GlobalDefine::UI_SHIP_SPECIAL_ATTRIBUTE_ICON_PATH + SpecialAttributesRaw->icon;
}
