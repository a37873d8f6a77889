// A reward for stars, with the progress bar before it.
#pragma once

#include "ui/lobby/UI_RewardProgress_Item_Layout.h"

namespace lobby {

class UI_RewardProgress_Item : public UI_RewardProgress_Item_Layout {
public:
    void SetProgressAndReward(float progress, const StarReward& reward) {  // progress from 0 to 1
        m_CampaignStarReward_Item->SetItemPackageRaw(reward);
        m_Progress->SetValue(progress * 100);
    }
    // For a reward that requires a number of levels instead of stars.
    void SetProgressAndRewardForMiniGame(float progress, int itemId, bool isClaimed, bool isClaimable, int neededLevels,
                                         Callback<void()> onClick) {
        m_CampaignStarReward_Item->SetItemForLevels(itemId,
                                                    {0, isClaimed, isClaimable, neededLevels, std::move(onClick)});
        m_Progress->SetValue(progress * 100);
    }
};

}  // namespace lobby
