// For who taps a reward of the pass without owning it: what he can have for nothing, and what the pass would bring.
#pragma once

#include "ui/framework/ui_window.h"

struct BattlePassActivityModel;

namespace lobby {
class UI_BattlePass_Compare_Main;
}

class UIBattlePassCompareWindow : public WindowOf<lobby::UI_BattlePass_Compare_Main> {
public:
    void SetFreeRewardInfo(int activityId, uint32_t point);  // the level that he has tapped; first
    void SetRewards(const BattlePassActivityModel& model, uint32_t points);

    Callback<void()> OnClickPurchaseBattlePassBtn;

private:
    void Init() override;

    int activityId = 0;
    uint32_t rewardPoint = 0;
};
