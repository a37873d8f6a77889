/*
 * Hosts the chance view in a loader inside a popup. Each time the window is shown, it selects the
 * chance button and runs its click handler, which creates the view on first use and then refreshes
 * it.
 */
#include "ui/gacha/gacha_info_panel_window.h"

#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_chance_view.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/hangar/give_way.h"
#include "ui/lobby/UI_GachaInfo_Main.h"
#include "ui/lobby/UI_Gacha_Chance.h"

void UIGachaInfoPanelWindow::Init() {
    UIWindow::Init();
    GiveWayToShipWindow(*this);
    HideOnClick({mMain->m_Bg, mMain->m_Frame->m_Button_Close});
    mMain->m_Button_Chance->onClick.Add(this, &UIGachaInfoPanelWindow::OnChanceButtonClick);
}

void UIGachaInfoPanelWindow::OnShow() {
    UIWindow::OnShow();
    // Select the button first, because the handler returns early when it is not selected.
    mMain->m_Button_Chance->SetSelected(true);
    OnChanceButtonClick();
}

void UIGachaInfoPanelWindow::OnChanceButtonClick() {
    if (!mMain->m_Button_Chance->Selected()) return;
    // The view is created once and reused, while TabSelect below runs on every call so that its
    // contents are current.
    if (!mGachaChanceView) {
        ui::Loader& room = *mMain->m_ChanceLoader;
        room.SetUrl(UIGachaChanceView::Layout::kUrl);
        mGachaChanceView =
            UIViewManager::Instance().CreateViewFromLoader<UIGachaChanceView>(room, room.Content(), true, true);
        mGachaChanceView->SetParent(*this, true);
    }
    mGachaChanceView->TabSelect();
}

WINDOW(UIGachaInfoPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
