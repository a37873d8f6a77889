/*
 * Shows the rewards of one milestone in a pop-up: SetRewards writes the level number into the
 * title and lists the package that the given item refers to.
 */
#include "ui/mini_game/mini_game_reward_window.h"

#include "config/item_raw.h"
#include "config/loc.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MiniGameReward_Main.h"
#include "ui/mini_game/reward_items.h"

void UIMiniGameRewardWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
}

void UIMiniGameRewardWindow::SetRewards(int levelNum, int itemId, bool isClaimed) {
    mMain->m_RewardTitle->SetText(Loc("LOC_MINI_GAME_MILESTONE_REWARD_TIPS", levelNum));
    const item_raw* item = item_raw::GetData(itemId);
    // An itemId without a config row leads to package 0, which avoids reading relate_id through a
    // null pointer.
    FillRewardsOfPackage(*mMain->m_RewardList, item ? item->relate_id : 0, isClaimed);
}

WINDOW(UIMiniGameRewardWindow, .layer = UILayerOrder::POP, .blurred = true)
