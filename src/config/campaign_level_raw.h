// The levels of the campaign, separate for each difficulty.
#pragma once

#include "config/campaign_level_columns.h"

struct campaign_level_raw : Record<campaign_level_raw, campaign_level_columns> {
    static std::vector<campaign_level_raw*> GetLevels(int campaignId, int hard);
    campaign_level_raw* GetNextLevelRaw() const;  // next level of the same difficulty, or null

    std::string LocName() const;
    std::string LocDesc() const;
};
