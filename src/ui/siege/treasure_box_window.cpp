/*
 * Shows the rewards of the siege's treasure box. The list is filled once in Init from the season
 * result, so that result must be available before the window is created.
 */
#include "ui/siege/treasure_box_window.h"

#include "ui/common/items/fill_items.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_TreasureBox.h"
#include "ui/siege/season_result.h"

void UIFleetSiegeTreasureBoxWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_content->m_bg->m_Button_Close});
    FillItems(*mMain->m_content->m_list, FleetSiegeResult::GetTreasureBoxInfo().rewardList);
}

WINDOW(UIFleetSiegeTreasureBoxWindow, .layer = UILayerOrder::POP, .blurred = true)
