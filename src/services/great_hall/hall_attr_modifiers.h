// Bonuses of a Great Hall for the attributes of ships, one sum for each colour of ship.
#pragma once

#include <array>
#include <vector>

#include "config/attributes.h"

struct hall_upgrade_raw;

namespace protocol {
class HallUpgradeInfo;
}

// The level that a player has reached in one line of upgrades of the Great Hall. All values are 0 if the table has no
// row for this level.
class HallUpgradeData {
public:
    HallUpgradeData(int upgradeId, int upgradeLevel) { Update(upgradeId, upgradeLevel); }
    void Update(int upgradeId, int upgradeLevel);

    hall_upgrade_raw* UpgradeRawData() const { return mUpgradeRawData; }
    int UpgradeId() const;
    int UpgradeLevel() const;
    int Color() const;

private:
    hall_upgrade_raw* mUpgradeRawData = nullptr;
};

std::vector<HallUpgradeData> HallUpgradesOf(const protocol::HallUpgradeInfo& hall);

// The bonuses for ships of one colour.
class HallShipAttrModifier {
public:
    void UpdateAttrModifier(const hall_upgrade_raw* upgrade);
    void UpdateAttrModifier(const HallUpgradeData& upgrade) { UpdateAttrModifier(upgrade.UpgradeRawData()); }
    void UpdateAttrModifier(int upgradeId, int level) { UpdateAttrModifier(HallUpgradeData(upgradeId, level)); }
    void Clear() { *this = {}; }

    float GetShipAttrFixedModifier(int shipAttr) const {
        return Has(shipAttr) ? mAttributesFixedModifier[shipAttr] : 0;
    }
    float GetShipAttrPercentModifier(int shipAttr) const {
        return Has(shipAttr) ? mAttributesPercentModifier[shipAttr] : 0;
    }

private:
    static bool Has(int shipAttr) { return shipAttr >= 0 && shipAttr < Attributes::EnumShipInfoAttrBaseCount; }

    std::array<float, Attributes::EnumShipInfoAttrBaseCount> mAttributesFixedModifier{}, mAttributesPercentModifier{};
};

// The bonuses for each colour of ship. Ships without a colour get none.
class HallAttrModifiers {
public:
    void Init();
    void UpdateAllColor(const std::vector<HallUpgradeData>& upgrades);
    void UpdateByColor(const std::vector<HallUpgradeData>& upgrades, int color);

    float GetShipAttrFixedModifier(int shipColor, int shipAttr) const;
    float GetShipAttrPercentModifier(int shipColor, int shipAttr) const;

    // Bonuses of the opponent whose ships are being prepared for a battle.
    static HallAttrModifiers& sTempHallShipAttrModifiers();
    static void sInitTempForPvpOpponent(const protocol::HallUpgradeInfo& opponentsHall);
    static void sInitOnLogin() { sTempHallShipAttrModifiers().Init(); }

private:
    bool Has(int color) const { return color > 0 && color < std::ssize(mHallShipAttrModifiers); }

    std::vector<HallShipAttrModifier> mHallShipAttrModifiers;
};
