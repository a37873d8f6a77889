#include "config/campaign_level_raw.h"

#include "config/l_levels_raw.h"
#include "config/loc.h"

std::vector<campaign_level_raw*> campaign_level_raw::GetLevels(int campaignId, int hard) {
    return GetDataListIf([&](const auto& row) { return row.campaign == campaignId && row.hard == hard; });
}

campaign_level_raw* campaign_level_raw::GetNextLevelRaw() const {
    const auto find = [this](int chapter, int number) {
        return GetFirstDataIf(
            [&](const auto& row) { return row.campaign == chapter && row.hard == hard && row.level == number; });
    };
    campaign_level_raw* next = find(campaign, level + 1);
    return next ? next : find(campaign + 1, 1);
}

std::string campaign_level_raw::LocName() const { return Loc<l_levels_raw>(name); }
std::string campaign_level_raw::LocDesc() const { return Loc<l_levels_raw>(desc); }
