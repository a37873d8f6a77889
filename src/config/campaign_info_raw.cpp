#include "config/campaign_info_raw.h"

#include "config/l_levels_raw.h"
#include "config/localization_manager.h"
#include "items/common_item_data.h"

std::string campaign_info_raw::LocName() const {
    return LocalizationManager::Instance().GetLocalizedString<l_levels_raw>(name);
}

const CommonItemList& campaign_info_raw::RewardShow() {
    if (!mRewardShow) {
        mRewardShow.emplace();
        for (const int item : rewards_show) mRewardShow->push_back(CommonItemData::CreateCommonItemData(item, 1));
    }
    return *mRewardShow;
}

std::shared_ptr<CommonItemData> campaign_info_raw::GetFirstShowItem(int hard) const {
    const std::pair<int, int> items[] = {{show_item, show_item_count},
                                         {show_item2, show_item2_count},
                                         {show_item3, show_item3_count},
                                         {show_item4, show_item4_count}};
    if (hard < 1 || hard > 4 || items[hard - 1].first < 1) return nullptr;
    return CommonItemData::CreateCommonItemData(items[hard - 1].first, items[hard - 1].second);
}
