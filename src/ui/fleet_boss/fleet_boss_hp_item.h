// The boss at one difficulty, in the window's list.
#pragma once

#include "ui/lobby/UI_FleetBoss_HP_Item_Layout.h"

struct FleetBossDifficultyData;

namespace lobby {

class UI_FleetBoss_HP_Item : public UI_FleetBoss_HP_Item_Layout {
public:
    void InitBossInfo(const FleetBossDifficultyData& boss, bool isPlayerInFleet);
    // Can be called alone after a reward is claimed, but only once InitBossInfo has set the
    // difficulty.
    void UpdateRewardsClaimState();

    int Difficulty() const { return mDifficulty; }
    bool IsSelected() const { return mIsSelected; }
    void SetIsSelected(bool selected);

private:
    // Called by InitBossInfo, so a change in health needs a new call of that.
    void UpdateCurrentHp(const FleetBossDifficultyData& boss);
    void OnRewardButtonClick(ui::EventContext& context);

    int mDifficulty = 0;
    // Kept in step with the c2 page by SetIsSelected.
    bool mIsSelected = false;
};

}  // namespace lobby
