// A reward for a number of stars.
#pragma once

#include "ui/lobby/UI_CampaignStarReward_Item_Layout.h"

class CommonItemData;

struct StarReward {
    int packageId = 0;  // the package whose first item is shown
    bool isClaimed = false, isClaimable = false;
    int neededStars = 0;
    Callback<void()> onClick;
};

namespace lobby {

class UI_CampaignStarReward_Item : public UI_CampaignStarReward_Item_Layout {
public:
    void SetItemPackageRaw(const StarReward& reward);
    void SetItemForLevels(int itemId, const StarReward& reward);
    void OnTakenReward();

private:
    void ShowItem(const std::shared_ptr<CommonItemData>& item, const StarReward& reward);
};

}  // namespace lobby
