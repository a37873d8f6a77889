/*
 * Adds up what the upgrades of a Great Hall give to ships. Each upgrade id and level is resolved
 * to a table row, whose colour selects a HallShipAttrModifier and whose attribute change is added
 * to the fixed and percent sums there. Init has to come first, since it creates the slots for the
 * colours. Until then every update is ignored and every bonus reads as 0.
 */
#include "services/great_hall/hall_attr_modifiers.h"

#include "config/hall_upgrade_raw.h"
#include "config/system_config.h"
#include "protocol/player/great_hall_data.pb.h"

void HallUpgradeData::Update(int upgradeId, int upgradeLevel) {
    mUpgradeRawData = hall_upgrade_raw::GetData(upgradeId, upgradeLevel);
}

int HallUpgradeData::UpgradeId() const { return mUpgradeRawData ? mUpgradeRawData->upgrade_id : 0; }

int HallUpgradeData::UpgradeLevel() const { return mUpgradeRawData ? mUpgradeRawData->upgrade_level : 0; }

int HallUpgradeData::Color() const { return mUpgradeRawData ? mUpgradeRawData->color : 0; }

std::vector<HallUpgradeData> HallUpgradesOf(const protocol::HallUpgradeInfo& hall) {
    std::vector<HallUpgradeData> upgrades;
    for (const auto& info : hall.hall_upgrade_info())
        upgrades.emplace_back(info.hall_upgrade_id(), info.hall_upgrade_lv());
    return upgrades;
}

void HallShipAttrModifier::UpdateAttrModifier(const hall_upgrade_raw* upgrade) {
    const change_attributes_raw* change = upgrade ? upgrade->ChangeAttrInfo() : nullptr;
    if (!change) return;
    const EnumShipInfoAttr attr = change->ShipAttrType();
    const int index = static_cast<int>(attr);
    // Attributes outside the base range have no slot in the arrays, so their changes are dropped.
    if (!Has(index)) return;
    // Changes accumulate: upgrades of 10 and 15 for one attribute give 25. Applying the same
    // upgrade twice counts it twice, so sums must be cleared before they are rebuilt.
    mAttributesFixedModifier[index] += change->GetShipAttributeChange(attr);
    mAttributesPercentModifier[index] += change->GetShipAttributeChangePercent(attr);
}

void HallAttrModifiers::Init() { mHallShipAttrModifiers.assign(SystemConfig::ShipColorTypeCount, {}); }

// Adds to the existing sums, so call Init before it for a full rebuild. Upgrades without a table
// row have colour 0 and are skipped by Has.
void HallAttrModifiers::UpdateAllColor(const std::vector<HallUpgradeData>& upgrades) {
    for (const HallUpgradeData& upgrade : upgrades)
        if (Has(upgrade.Color())) mHallShipAttrModifiers[upgrade.Color()].UpdateAttrModifier(upgrade);
}

void HallAttrModifiers::UpdateByColor(const std::vector<HallUpgradeData>& upgrades, int color) {
    if (!Has(color)) return;
    // Without this, the bonus of a new level would be added on top of that of the old level. Other
    // colours keep their sums.
    mHallShipAttrModifiers[color].Clear();
    for (const HallUpgradeData& upgrade : upgrades)
        if (upgrade.Color() == color) mHallShipAttrModifiers[color].UpdateAttrModifier(upgrade);
}

float HallAttrModifiers::GetShipAttrFixedModifier(int shipColor, int shipAttr) const {
    return Has(shipColor) ? mHallShipAttrModifiers[shipColor].GetShipAttrFixedModifier(shipAttr) : 0;
}

float HallAttrModifiers::GetShipAttrPercentModifier(int shipColor, int shipAttr) const {
    return Has(shipColor) ? mHallShipAttrModifiers[shipColor].GetShipAttrPercentModifier(shipAttr) : 0;
}

HallAttrModifiers& HallAttrModifiers::sTempHallShipAttrModifiers() {
    // One instance is shared by all callers, so preparing the next opponent replaces the bonuses
    // of the previous one.
    static HallAttrModifiers opponents;
    return opponents;
}

void HallAttrModifiers::sInitTempForPvpOpponent(const protocol::HallUpgradeInfo& opponentsHall) {
    sTempHallShipAttrModifiers().Init();
    sTempHallShipAttrModifiers().UpdateAllColor(HallUpgradesOf(opponentsHall));
}
