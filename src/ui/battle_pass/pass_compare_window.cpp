/*
 * Offers two ways on from a reached level: claim its free reward, or buy the pass. The caller sets
 * the activity, the points, the rewards and the purchase callback, and each button hides the
 * window before it acts.
 */
#include "ui/battle_pass/pass_compare_window.h"

#include "items/common_item_data.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/battle_pass/battle_pass_service.h"
#include "services/service_manager.h"
#include "ui/battle_pass/pass_items.h"
#include "ui/battle_pass/pass_rewards.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_BattlePass_Compare_Main.h"

void UIBattlePassCompareWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    mMain->m_NormalBtn->onClick.Add(this, [this] {
        Hide();
        Service<BattlePassService>().SendTakeActivityBattlePassPointAwardReqMsg(activityId, protocol::AbpatFree,
                                                                                static_cast<int>(rewardPoint));
    });
    mMain->m_AdvancedBtn->onClick.Add(this, [this] {
        // Copied before Hide, so that the call below doesn't depend on the window's own member.
        const auto buy = OnClickPurchaseBattlePassBtn;
        Hide();
        buy();
    });
}

void UIBattlePassCompareWindow::SetFreeRewardInfo(int ofActivity, uint32_t point) {
    activityId = ofActivity;
    rewardPoint = point;
}

void UIBattlePassCompareWindow::SetRewards(const BattlePassActivityModel& model, uint32_t points) {
    RewardSums paid, free;
    for (const auto& level : model.Levels()) {
        // Paid rewards add up over the levels, but the free one belongs to a single level. With
        // levels at 100, 200 and 300 and both values at 200, `paid` sums the first two levels and
        // `free` holds only the second.
        if (level.need_score_num() <= rewardPoint) AddPaidReward(paid, level);
        if (level.need_score_num() == points) AddFreeReward(free, level);
    }
    if (!free.empty()) ShowPassItem(*mMain->m_FreeReward, ItemsOf(free).at(0), *this);
    FillPassItems(*mMain->m_PaidRewards, ItemsOf(paid), *this);
}

WINDOW(UIBattlePassCompareWindow, .blurred = true)
