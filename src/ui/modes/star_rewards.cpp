/*
 * Fills a strip of reward steps and the reward box inside each step. Both setters of the box pick
 * the page for stars or levels and then share ShowItem, which loads a view from the item's url and
 * talks to it through interfaces rather than a fixed class. The steps come from a pool, so a
 * caller clears the strip before it adds steps and sets the last reward, because clearing also
 * switches the last reward off.
 */
#include "ui/modes/star_rewards.h"

#include <algorithm>

#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/common_item_view.h"
#include "ui/modes/star_reward_step.h"

namespace lobby {

void UI_CampaignStarReward_Item::SetItemPackageRaw(const StarReward& reward) {
    // A package may hold several items, but the box shows only the first. An empty package is
    // passed on as a null item.
    const CommonItemList items = ItemsOfPackage(reward.packageId);
    m_needs->SetSelectedPage(Page_needs::stars);
    ShowItem(items.empty() ? nullptr : items[0], reward);
}

// The number of levels travels in neededStars, so ShowItem prints it the same way as a number of
// stars.
void UI_CampaignStarReward_Item::SetItemForLevels(int itemId, const StarReward& reward) {
    m_needs->SetSelectedPage(Page_needs::levels);
    ShowItem(CommonItemData::CreateCommonItemData(itemId, 1), reward);
    // Must follow ShowItem, which would otherwise set the default tooltip again for a reward that
    // is not waiting.
    if (auto* box = dynamic_cast<ICommonItemView*>(m_loader->Content()))
        box->SetCommonItemTipsType(CommonItemTipsType::None);  // a tap opens a window instead of a tooltip
}

void UI_CampaignStarReward_Item::ShowItem(const std::shared_ptr<CommonItemData>& item, const StarReward& reward) {
    m_Star_Num->SetText(std::to_string(reward.neededStars));
    // The url decides what Content() returns, so it is set before the cast. If the content is
    // missing or is not an item view, nothing further is filled in.
    m_loader->SetUrl(item ? item->CommonItemStateViewUrl() : "");
    auto* view = dynamic_cast<ICommonItemView*>(m_loader->Content());
    if (!view) return;
    // Claimed wins over claimable: a reward with both flags set is shown as received and keeps its
    // tooltip.
    const bool waits = !reward.isClaimed && reward.isClaimable;
    m_loader->Content()->onClick.Add(this, [onClick = reward.onClick] { onClick(); });
    view->SetCommonItemData(item);
    view->SetCommonItemTipsType(waits ? CommonItemTipsType::None : CommonItemTipsType::Default);
    view->AddShowCommonItemTipsListener(&UICommonItemBaseToast::StandAbove);
    if (auto* state = dynamic_cast<ICommonItemStateView*>(m_loader->Content()))
        state->SetStateType(reward.isClaimed ? ItemStateType::Received
                            : waits          ? ItemStateType::Hint
                                             : ItemStateType::Normal);
}

void UI_CampaignStarReward_Item::OnTakenReward() {
    if (auto* state = dynamic_cast<ICommonItemStateView*>(m_loader->Content()))
        state->SetStateType(ItemStateType::Received);
}

void UI_StarProgressReward::SetOnClickInfoButton(Callback<void()> onClick) {
    for (ui::Object* part : std::initializer_list<ui::Object*>{m_Button_I, m_TotalStars, m_CampainChapter})
        part->onClick.Add(this, [onClick] { onClick(); });
}

void UI_StarProgressReward::ClearRewardsInfo() {
    m_RewardProgress->RemoveChildrenToPool();
    m_HasLast->SetSelectedIndex(0);
}

UI_RewardProgress_Item& UI_StarProgressReward::AddProgressAndRewardInfo(float progress, const StarReward& reward) {
    auto& step = dynamic_cast<UI_RewardProgress_Item&>(*m_RewardProgress->AddItemFromPool());
    step.SetProgressAndReward(progress, reward);
    return step;
}

void UI_StarProgressReward::SetLastReward(const StarReward& reward) {
    m_HasLast->SetSelectedIndex(1);
    m_LastReward->SetItemPackageRaw(reward);
}

void UI_StarProgressReward::SetPartInfo(int current, int total) {
    m_CampainChapter->m_ChapterProgress->SetText(fmt::format("{}/{}", current, total));
}

// The total never drops below the stars owned: 50 stars with a target of 45 read 50/50, and 12
// stars with a target of 0 read 12/12.
void UI_StarProgressReward::SetStarsCount(int stars, int target) {
    m_TotalStars->m_Current_Total->SetText(fmt::format("{}/{}", stars, std::max(stars, target)));
}

}  // namespace lobby
