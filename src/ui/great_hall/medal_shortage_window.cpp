/*
 * Tells the player which medal is missing and offers a way to the raids. The caller opens the
 * window and then names the medal through SetConsumeIcon. The go button navigates to the raid
 * window and closes this one on arrival.
 */
#include "ui/great_hall/medal_shortage_window.h"

#include "items/common_item_data.h"
#include "rules/medals.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_GreatHall_Upgrade_Faild_Transition.h"
#include "ui/raid/raid_window.h"

bool UIGreatHallUpgradeFaildWindow::IsAvailableItem(const CommonItemData& itemData) {
    return IsMedal(itemData.CfgId());
}

void UIGreatHallUpgradeFaildWindow::Init() {
    UIWindow::Init();
    lobby::UI_GreatHall_Upgrade_Faild_Main& box = *mMain->m_GreatHall_Upgrade_Faild_Main;
    HideOnClick({box.m_Button_Cancel, box.m_n0->m_Button_Close});
    box.m_Button_Go->onClick.Add(this, &UIGreatHallUpgradeFaildWindow::GoToRaids);
}

void UIGreatHallUpgradeFaildWindow::SetConsumeIcon(const std::shared_ptr<CommonItemData>& itemData, bool isGetItem) {
    lobby::UI_GreatHall_Upgrade_Faild_Main& box = *mMain->m_GreatHall_Upgrade_Faild_Main;
    // The flag selects page 1 when true and page 0 otherwise, even if there is no item.
    box.m_c1->SetSelectedIndex(isGetItem);
    box.m_n18->SetVisible(itemData != nullptr);
    // Without an item the icon is already hidden, and the medal's name keeps its earlier text.
    if (!itemData) return;
    box.m_n18->SetCommonItemData(itemData);
    box.m_n18->SetStyleType(ItemStyleType::NoNum);
    box.m_n18->SetCommonItemTipsType(CommonItemTipsType::None);
    box.m_MedalName->SetText(itemData->LocalizationName());
}

void UIGreatHallUpgradeFaildWindow::GoToRaids() {
    UIWindowManager::Instance().NavToShowWindow<UIPvpWindow>(Guard(this, [this](UIPvpWindow* raids) {
        Hide();
        // The raid window may come as null. This window has then closed all the same, and no page
        // is chosen.
        if (raids) raids->SetPageTable(UIPvpWindow::PageTableType::Battle);
    }));
}

WINDOW(UIGreatHallUpgradeFaildWindow, .layer = UILayerOrder::POP, .blurred = true)
