// An upgrade in the Great Hall. Its levels improve one attribute for ships of one colour.
#pragma once

#include <memory>
#include <string>
#include <vector>

class CommonItemData;
class HallUpgradeData;
struct hall_ui_raw;
struct hall_upgrade_raw;

namespace lobby {
class UI_GreatHall_Item;
}

struct HallUpgradeItemData {
    static constexpr int MaxLevel = 10;

    // upgradeData is null if the player has not bought any level.
    void SetData(const hall_ui_raw& hallUIRaw, const HallUpgradeData* upgradeData);
    void OnUpgrade();

    bool IsMaxLevel() const { return Level >= MaxLevel; }
    std::string GetBonusStr(int level) const;  // empty if there is no such level
    static int GetItemControllerIndex(int level);
    // Returns the level's price in medals; null if it has none.
    static std::shared_ptr<CommonItemData> GetConsumeItem(const hall_upgrade_raw& hallUpgradeRaw);

    int UpgradeId = 0, Level = 0;
    std::string AttributeIconUrl, AttributeName, ShipColorName, ShipColorIconUrl;
    std::string Bonus, NextLevelBonus;
    const hall_ui_raw* HallUIRaw = nullptr;
    const hall_upgrade_raw* CurrentHallUpgradeRaw = nullptr;  // the row of level 1 if nothing is bought yet
    const hall_upgrade_raw* NextHallUpgradeRaw = nullptr;
    std::vector<const hall_upgrade_raw*> HallUpgradeRawList;

private:
    const hall_upgrade_raw* RowOf(int level) const;
    void TakeLevel(int level);
};

void ShowHallLine(lobby::UI_GreatHall_Item& card, const HallUpgradeItemData& line, int level);
