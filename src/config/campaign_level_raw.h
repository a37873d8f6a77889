// The levels of the campaign: each chapter has its own for each difficulty.
#pragma once

#include <optional>

#include "config/campaign_level_columns.h"
#include "config/item_list.h"

class ShipItemData;

struct campaign_level_raw : Record<campaign_level_raw, campaign_level_columns> {
    using Ships = std::vector<std::shared_ptr<ShipItemData>>;

    static std::vector<campaign_level_raw*> GetLevels(int campaignId, int hard);
    campaign_level_raw* GetNextLevelRaw() const;  // of the same difficulty; null after the last

    std::string LocName() const;
    std::string LocDesc() const;
    const std::shared_ptr<UniversalItemData>& NeedRes();  // the energy that a battle costs
    const Ships& ShowEnemyShips();
    const Ships& ShowEnemyFormationShips();

private:
    std::shared_ptr<UniversalItemData> mNeedRes;
    std::optional<Ships> mShowEnemyShips;
    std::optional<Ships> mShowFormationEnemyShips;
};
