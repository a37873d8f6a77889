// Shows the rewards of one level for owners of the pass.
#pragma once

#include "ui/framework/ui_window.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_RewardTip_Main;
}

class UIBattlePassRewardTipWindow : public WindowOf<lobby::UI_BattlePass_RewardTip_Main> {
public:
    void SetRewards(const BattlePassActivityModel& model, uint32_t points);  // `points` selects the level

    Callback<void()> OnClickPurchaseBtn;

private:
    void Init() override;
};
