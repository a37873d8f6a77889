/*
 * Gathers what the Great Hall's windows show about one upgrade: its config rows, the level bought,
 * the bonus texts and the icons. SetData starts over and collects the rows, then hands the level
 * to TakeLevel; OnUpgrade uses the same path to move up by one. The level lookups depend on the
 * collected rows, so SetData has to come first.
 */
#include "ui/great_hall/hall_upgrade_item_data.h"

#include <algorithm>

#include "base/text.h"
#include "config/attribute_raw.h"
#include "config/attribute_text.h"
#include "config/hall_ui_raw.h"
#include "config/hall_upgrade_raw.h"
#include "config/loc.h"
#include "config/system_config_raw.h"
#include "framework/assets/asset_paths.h"
#include "items/common_item_data.h"
#include "rules/medals.h"
#include "services/great_hall/hall_attr_modifiers.h"
#include "ui/lobby/UI_GreatHall_Item.h"

namespace {

// Rows of system_config with the value of one medal.
constexpr int kSilverWorthRow = 700, kGoldWorthRow = 702;

}  // namespace

// Resets the whole object first, because TakeLevel and the early returns below leave some fields
// as they were, and those could still describe another upgrade.
void HallUpgradeItemData::SetData(const hall_ui_raw& hallUIRaw, const HallUpgradeData* upgradeData) {
    *this = {};
    HallUIRaw = &hallUIRaw;
    UpgradeId = hallUIRaw.upgrade_id;
    for (const hall_upgrade_raw* row : hall_upgrade_raw::GetDataList())
        if (row->upgrade_id == UpgradeId) HallUpgradeRawList.push_back(row);
    TakeLevel(upgradeData ? upgradeData->UpgradeLevel() : 0);
    // When level 0 has no row, the current row becomes that of level 1, which TakeLevel has just
    // stored as the next one.
    if (!CurrentHallUpgradeRaw) CurrentHallUpgradeRaw = NextHallUpgradeRaw;
    if (HallUpgradeRawList.empty()) return;

    // If neither the level nor the one after it has a row, the first row still supplies the
    // attribute's icon and name. The colour fields then stay empty.
    if (const auto* change =
            (CurrentHallUpgradeRaw ? CurrentHallUpgradeRaw : HallUpgradeRawList[0])->ChangeAttrInfo()) {
        AttributeIconUrl = GlobalDefine::UI_SHIP_ATTRIBUTE_PATH + Lower(EnumName(change->ShipAttrType()));
        AttributeName = HotfixUtils::GetAttrLocName(change->ShipAttrType());
    }
    if (!CurrentHallUpgradeRaw) return;
    ShipColorIconUrl = fmt::format("{}{}", GlobalDefine::UI_SHIP_COLOR_PATH, CurrentHallUpgradeRaw->color);
    ShipColorName = Loc(fmt::format("LOC_SHIP_COLOR_{}", CurrentHallUpgradeRaw->color));
}

void HallUpgradeItemData::OnUpgrade() { TakeLevel(Level + 1); }

// A row pointer keeps its old value when the new level has no row. With rows for 1 to 10, the step
// from 9 to 10 leaves NextHallUpgradeRaw on row 10, while NextLevelBonus becomes empty.
void HallUpgradeItemData::TakeLevel(int level) {
    Level = level;
    if (const hall_upgrade_raw* row = RowOf(level)) CurrentHallUpgradeRaw = row;
    if (const hall_upgrade_raw* row = RowOf(level + 1)) NextHallUpgradeRaw = row;
    Bonus = GetBonusStr(level);
    NextLevelBonus = GetBonusStr(level + 1);
}

const hall_upgrade_raw* HallUpgradeItemData::RowOf(int level) const {
    const auto found = std::ranges::find(HallUpgradeRawList, level, &hall_upgrade_raw::upgrade_level);
    return found == HallUpgradeRawList.end() ? nullptr : *found;
}

std::string HallUpgradeItemData::GetBonusStr(int level) const {
    const hall_upgrade_raw* row = RowOf(level);
    const change_attributes_raw* change = row ? row->ChangeAttrInfo() : nullptr;
    if (!change) return "";
    const attribute_raw* attribute = attribute_raw::GetData(change->attributes_id);
    // Only type 0 on an attribute with show_type 0 is a plain amount: 20 gives "+20". Anything
    // else is a fraction shown as a percentage: 0.05 gives "+5%".
    const bool isAmount = change->type == 0 && attribute && attribute->show_type == 0;
    return isAmount ? fmt::format("+{:g}", change->value) : fmt::format("+{:g}%", change->value * 100);
}

int HallUpgradeItemData::GetItemControllerIndex(int level) {
    if (level < 1 || level > MaxLevel) return 0;
    // The top level has a page of its own, 4. Below it a bronze level gives 1, and other medals
    // are placed by the distance of their ids from kBronzeMedal.
    return level == MaxLevel ? 4 : 1 + LeastMedalFor(level) - kBronzeMedal;
}

std::shared_ptr<CommonItemData> HallUpgradeItemData::GetConsumeItem(const hall_upgrade_raw& hallUpgradeRaw) {
    if (hallUpgradeRaw.upgrade_level < 1 || hallUpgradeRaw.upgrade_level > MaxLevel) return nullptr;
    const int medal = LeastMedalFor(hallUpgradeRaw.upgrade_level);
    // The config price counts in bronze, so other medals divide it by the worth of one: a price of
    // 1000 at a worth of 100 costs 10 medals. A worth of 0 gives an amount of 0 instead of a
    // division by zero.
    if (medal == kBronzeMedal) return CommonItemData::CreateCommonItemData(medal, hallUpgradeRaw.upgrade_price);
    const auto* worth = system_config_raw::GetData(medal == kSilverMedal ? kSilverWorthRow : kGoldWorthRow);
    if (!worth) return nullptr;
    return CommonItemData::CreateCommonItemData(medal,
                                                worth->value == 0 ? 0 : hallUpgradeRaw.upgrade_price / worth->value);
}

// The level is passed separately and line.Level isn't read, so one upgrade can fill both the card
// of its current level and that of the next.
void ShowHallLine(lobby::UI_GreatHall_Item& card, const HallUpgradeItemData& line, int level) {
    card.m_Lv->SetText(fmt::format("{}/{}", level, line.MaxLevel));
    card.m_icon->SetUrl(line.AttributeIconUrl);
    card.m_AttrName->SetText(line.AttributeName);
    card.m_AttrNum->SetText(line.GetBonusStr(level));
    card.m_c1->SetSelectedIndex(line.GetItemControllerIndex(level));
}
