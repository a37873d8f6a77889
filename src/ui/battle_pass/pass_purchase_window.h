// Sells the pass. The advanced version also unlocks all remaining levels.
#pragma once

#include "protocol/shop/shop_types.pb.h"
#include "ui/battle_pass/pass_rewards.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_BattlePass_Purchase_Main;
}

namespace protocol {
class RechargeSuccessNtfMsg;
}

class UIBattlePassPurchaseWindow : public WindowOf<lobby::UI_BattlePass_Purchase_Main> {
public:
    // `levelsLeft` only feeds the texts of the advanced offer: 12 appears as "+12".
    void SetActivity(int activityId, int levelsLeft);
    void SetAdvanceRewards(const RewardSums& extraRewardDict, const RewardSums& rewardDict, const RewardSums& owned);
    void SetNormalRewards(const RewardSums& rewardDict, const RewardSums& owned);

    // Both are raised before the window hides. An advanced purchase raises
    // OnAdvancedBattlePassPurchased first and then the general event; a normal one raises just the
    // general event.
    Event<> OnPurchaseBattlePassSuccess, OnAdvancedBattlePassPurchased;

private:
    void Init() override;
    void OnShow() override;
    void Buy(protocol::RechargeEntrance entrance);
    void OnRechargeSuccess(const protocol::RechargeSuccessNtfMsg& notice);

    // Null until SetActivity finds a model. A later call that finds none resets it to null.
    Ref<BattlePassActivityModel> mBattlePassModel;
};
