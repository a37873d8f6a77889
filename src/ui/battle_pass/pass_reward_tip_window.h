// What one level of the pass would bring to who buys it.
#pragma once

#include "ui/framework/ui_window.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_RewardTip_Main;
}

class UIBattlePassRewardTipWindow : public WindowOf<lobby::UI_BattlePass_RewardTip_Main> {
public:
    void SetRewards(const BattlePassActivityModel& model, uint32_t points);  // that the level needs

    Callback<void()> OnClickPurchaseBtn;

private:
    void Init() override;
};
