/*
 * Lists the star rewards of the nation war in tabs, leaving out the last row of the table. Init
 * connects the close controls and the tab list, and each OnShow rebuilds the tabs and opens the
 * first one. The tab titles and the reward list take their bounds from the same two helpers, so a
 * title matches the rows beneath it.
 */
#include "ui/nation_war/detail_window.h"

#include "config/nation_war_star_reward_raw.h"
#include "items/item_packages.h"
#include "ui/common/widgets/button_tab.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_NationWarDetail_Panel_Transition.h"
#include "ui/lobby/UI_NationWarDetail_Reward.h"
#include "ui/modes/star_reward_item.h"

namespace {

constexpr int kRewardsOfTab = 15;

// The lower bound keeps an empty table from giving -1.
int RewardsInTabs() { return std::max(static_cast<int>(nation_war_star_reward_raw::GetDataList().size()) - 1, 0); }
// The end is exclusive. With 40 rewards, tab 2 starts at row 30 and ends at min(45, 40) = 40.
int EndOfTab(int tab) { return std::min((tab + 1) * kRewardsOfTab, RewardsInTabs()); }

}  // namespace

void UINationWarDetailWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_background, mMain->m_NationWarDetail_Panel->m_Window->m_Button_Close});
    // Depends on the order of children in the layout: the reward panel must stay the third child
    // of m_Details, or the cast throws.
    mDetailReward =
        &dynamic_cast<lobby::UI_NationWarDetail_Reward&>(*mMain->m_NationWarDetail_Panel->m_Details->GetChildAt(2));
    mDetailReward->m_TabList->onItemClick.Add(this,
                                              [this] { ShowTabReward(mDetailReward->m_TabList->SelectedIndex()); });
}

void UINationWarDetailWindow::OnShow() {
    UIWindow::OnShow();
    ShowTabList();
    ShowTabReward(0);
}

void UINationWarDetailWindow::ShowTabList() {
    const auto& rewards = nation_war_star_reward_raw::GetDataList();
    ui::List& tabs = *mDetailReward->m_TabList;
    tabs.RemoveChildrenToPool();
    // Dividing by the tab size turns a first row back into its tab: first = 30 gives tab 2.
    for (int first = 0; first < RewardsInTabs(); first += kRewardsOfTab)
        dynamic_cast<common::UI_Button_Tab&>(*tabs.AddItemFromPool())
            .SetText(fmt::format("{} - {}", rewards[first]->need_stars,
                                 rewards[EndOfTab(first / kRewardsOfTab) - 1]->need_stars));
    tabs.SetSelectedIndex(0);
}

void UINationWarDetailWindow::ShowTabReward(int tabIndex) {
    ui::List& list = *mDetailReward->m_RewardList;
    list.RemoveChildrenToPool();
    for (int i = tabIndex * kRewardsOfTab; i < EndOfTab(tabIndex); ++i) {
        const nation_war_star_reward_raw& reward = *nation_war_star_reward_raw::GetDataList()[i];
        // A reward whose package has no items is skipped, so a tab can hold fewer rows than its
        // size.
        if (ItemsOfPackage(reward.reward).empty()) continue;
        // Claimable is passed as false, so a reward looks received or normal here, never waiting
        // to be claimed.
        dynamic_cast<lobby::UI_CampaignStarReward_Item&>(*list.AddItemFromPool())
            .SetItemPackageRaw({reward.reward, reward.IsClaimed, false, reward.need_stars, {}});
    }
}

WINDOW(UINationWarDetailWindow, .layer = UILayerOrder::POP, .blurred = true)
