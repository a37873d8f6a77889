// Shows the reward that one level of the pass would give after buying the pass.
#pragma once

#include "ui/framework/ui_window.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_RewardTip_Main;
}

class UIBattlePassRewardTipWindow : public WindowOf<lobby::UI_BattlePass_RewardTip_Main> {
public:
    void SetRewards(const BattlePassActivityModel& model, uint32_t points);  // points that the level needs

    Callback<void()> OnClickPurchaseBtn;

private:
    void Init() override;
};
