// The chapters of the campaign.
#pragma once

#include <optional>

#include "config/campaign_info_columns.h"
#include "config/item_list.h"
#include "framework/asset_paths.h"

struct campaign_info_raw : Record<campaign_info_raw, campaign_info_columns> {
    std::string LocName() const;
    std::string PrefabPath() const { return GlobalDefine::UI_CAMPAIGN_PREFAB_PATH + prefab; }

    const CommonItemList& RewardShow();                                // one for each id, null for an unknown item
    std::shared_ptr<CommonItemData> GetFirstShowItem(int hard) const;  // on the chapter's card; may be null

private:
    std::optional<CommonItemList> mRewardShow;
};
