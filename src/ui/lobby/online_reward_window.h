// The rewards for playing time today.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

class CommonItemData;
struct online_reward_raw;

namespace lobby {
class UI_OnlineReward_Item;
class UI_OnlineReward_Main_Transition;
}  // namespace lobby

class UIOnlineRewardWindow : public WindowOf<lobby::UI_OnlineReward_Main_Transition> {
    void Init() override;
    void OnShow() override;
    void UpdateCountDown();
    void RefreshUI();
    void SetRow(lobby::UI_OnlineReward_Item& row, const online_reward_raw* reward);
    Task<> OnRewardItemClick(lobby::UI_OnlineReward_Item& row, const online_reward_raw* reward);
    // Returns the first item of the reward, or null if it has none.
    static std::shared_ptr<CommonItemData> GetCommonItemData(const online_reward_raw& reward);
};
