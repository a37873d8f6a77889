/*
 * Shows a list of possible rewards that comes either directly from the caller or from an item
 * pool, which is first expanded into such a list. SetItemList empties the view and refills it from
 * the list's pool, so a second call replaces the contents. It also registers OnShowCommonItemTips
 * on each item, which adapts the tips to this window.
 */
#include "ui/common/rewards/random_reward_window.h"

#include "config/item_pool_raw.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "ui/common/items/button_crew_item_s.h"
#include "ui/common/items/common_item_base_toast.h"
#include "ui/common/items/item_texts.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_RandomReward_Panel_Transition.h"

void UIRandomRewardWindow::Init() {
    UIWindow::Init();
    common::UI_Panel& panel = *mMain->m_RandomReward_Panel->m_Bg;
    panel.m_c2->SetSelectedPage(common::UI_Panel::Page_c2::untitled);
    HideOnClick({mMain->m_Bg, panel.m_Button_Close});
}

void UIRandomRewardWindow::SetTitle(const std::string& title) { mMain->m_RandomReward_Panel->m_title->SetText(title); }

void UIRandomRewardWindow::SetTips(const std::string& tips) { mMain->m_RandomReward_Panel->m_Tips->SetText(tips); }

void UIRandomRewardWindow::SetItemList(const CommonItemList& items) {
    ui::List& list = *mMain->m_RandomReward_Panel->m_list;
    list.RemoveChildrenToPool();
    for (const auto& item : items) {
        // Crews and random crews share the small crew button; other items name their own view.
        const bool isCrew = IsCrewOrRandomCrew(*item);
        // The cast is to a reference, so a view without this interface throws std::bad_cast
        // instead of giving null.
        auto& view = dynamic_cast<ICommonItemView&>(
            *list.AddItemFromPool(isCrew ? common::UI_Button_CrewItem_S::kUrl : item->CommonItemViewUrl()));
        view.SetCommonItemData(item);
        view.AddShowCommonItemTipsListener(OnShowCommonItemTips);
        view.SetStyleType(ItemStyleType::NoNum);
        if (isCrew) view.SetStyleType(ItemStyleType::NoStar);
    }
}

void UIRandomRewardWindow::SetItemPoolId(int poolId) {
    CommonItemList items;
    // The rows are gathered first because SetItemList replaces what is shown; calling it for each
    // row would leave just the last one.
    for (const item_pool_raw* row : item_pool_raw::GetItemPoolItems(poolId)) CollectCommonItemsFromPool(row, items);
    SetItemList(items);
}

void UIRandomRewardWindow::OnShowCommonItemTips(CommonItemTipsType, UIWindow* tips) {
    // Tips of another type are left as they are.
    if (auto* toast = dynamic_cast<UICommonItemBaseToast*>(tips)) {
        toast->SetTopPosition();
        toast->HideAmountText();
    }
}

WINDOW(UIRandomRewardWindow, .layer = UILayerOrder::POP, .blurred = true)
