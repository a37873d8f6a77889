// Compares a level's free reward with the rewards of the pass.
#pragma once

#include "ui/framework/ui_window.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_Compare_Main;
}

class UIBattlePassCompareWindow : public WindowOf<lobby::UI_BattlePass_Compare_Main> {
public:
    void SetFreeRewardInfo(int activityId, uint32_t point);  // call this before SetRewards, which uses `point`
    void SetRewards(const BattlePassActivityModel& model, uint32_t points);

    Callback<void()> OnClickPurchaseBattlePassBtn;

private:
    void Init() override;

    int activityId = 0;
    uint32_t rewardPoint = 0;
};
