// Windows that show the rewards and the description of the fleet's boss. UIFleetBossDescriptionWindow is not used yet.
#pragma once

#include "ui/framework/ui_window.h"

struct FleetBossDifficultyData;
struct fleet_boss_reward_raw;

namespace lobby {
class UI_FleetBossReward_Panel_Transition;
class UI_FleetBoss_Desc_Panel;
class UI_FleetBoss_RewardInfo_Panel_Transition;
class UI_FleetBoss_RewardItem;
}  // namespace lobby

class UIFleetBossRewardListWindow : public WindowOf<lobby::UI_FleetBossReward_Panel_Transition> {
public:
    void SetBossDifficulty(const FleetBossDifficultyData& boss);

private:
    void Init() override;
    void OnBoxClick(const lobby::UI_FleetBoss_RewardItem& item, const fleet_boss_reward_raw& row);
};

// SetData takes the box's row, a const fleet_boss_reward_raw*.
class UIFleetBossRewardInfoWindow : public WindowOf<lobby::UI_FleetBoss_RewardInfo_Panel_Transition> {
public:
    void SetData(std::any row) override;

private:
    void Init() override;
    void ShowItems(int itemPoolId);
};

class UIFleetBossDescriptionWindow : public WindowOf<lobby::UI_FleetBoss_Desc_Panel> {
    void Init() override;
};
