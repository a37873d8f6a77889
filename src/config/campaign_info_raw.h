// The chapters of the campaign.
#pragma once

#include "config/campaign_info_columns.h"
#include "framework/assets/asset_paths.h"

struct campaign_info_raw : Record<campaign_info_raw, campaign_info_columns> {
    std::string LocName() const;
    std::string PrefabPath() const { return GlobalDefine::UI_CAMPAIGN_PREFAB_PATH + prefab; }
};
