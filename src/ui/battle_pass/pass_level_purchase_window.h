// Sells levels of a pass: one, ten, or all that are left.
#pragma once

#include "ui/battle_pass/pass_rewards.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_BattlePass_BuyLevel_Main;
}

namespace protocol {
class RechargeSuccessNtfMsg;
}

// The opener calls SetActivity and the three reward setters; the window doesn't work out the
// rewards itself.
class UIBattlePassBuyLevelWindow : public WindowOf<lobby::UI_BattlePass_BuyLevel_Main> {
public:
    void SetActivity(int activityId, int levelsLeft);
    void SetOneLevelRewards(const RewardSums& rewards);
    void SetTenLevelRewards(const RewardSums& rewards);
    void SetAllLevelRewards(const RewardSums& rewards);

    // Raised for each of the three offers alike, without telling which one was bought, so
    // listeners must read the new state from the model.
    Event<> OnPurchaseLevelSuccess;

private:
    void Init() override;
    void OnShow() override;
    void OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice);

    Ref<BattlePassActivityModel> mBattlePassModel;
};
