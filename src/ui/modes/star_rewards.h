// The row of rewards for stars below the maps of the campaign and the nation war.
#pragma once

#include "ui/lobby/UI_StarProgressReward_Layout.h"

namespace lobby {

class UI_RewardProgress_Item;

class UI_StarProgressReward : public UI_StarProgressReward_Layout {
public:
    static constexpr int kRewardsOfPart = 3;

    void SetOnClickInfoButton(Callback<void()> onClick);
    void ClearRewardsInfo();
    UI_RewardProgress_Item& AddProgressAndRewardInfo(float progress, const StarReward& reward);
    void SetLastReward(const StarReward& reward);
    void SetPartInfo(int current, int total);
    void SetStarsCount(int stars, int target);
};

}  // namespace lobby
