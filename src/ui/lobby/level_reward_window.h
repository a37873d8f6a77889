// The rewards for the player's levels.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"
#include "ui/red_point/red_point_base_controller.h"

struct level_reward_raw;

namespace lobby {
class UI_LevelReward_Item;
class UI_LevelReward_Main_Transition;
}  // namespace lobby

class UILevelRewardWindow : public WindowOf<lobby::UI_LevelReward_Main_Transition> {
    void Init() override;
    void OnShow() override;
    void Refresh();
    // Called by the list for each reward during Refresh. The claim handler keeps the reward
    // pointer, so it must stay valid as long as the row.
    void SetRow(lobby::UI_LevelReward_Item& row, const level_reward_raw* reward);
    Task<> OnClaimButtonClick(const level_reward_raw* reward);
};

// OnRegister and OnRemove must stay paired, or the service would go on calling a controller that
// has been removed.
class LevelRewardRedPointController : public RedPointBaseController {
public:
    using RedPointBaseController::RedPointBaseController;

    bool GetVisible() override;
    void OnRegister() override;
    void OnRemove() override;
};
