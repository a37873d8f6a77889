/*
 * Shows one of two pages of advice, chosen by SetTips, and closes on a click on the background or
 * on one of its buttons.
 */
#include "ui/fleet/fleet_promote_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_FleetPromote_Panel_Transition.h"

void UIFleetPromoteWindow::Init() {
    UIWindow::Init();
    lobby::UI_FleetPromote_Panel& panel = *mMain->m_FleetPromote_Panel;
    HideOnClick({mMain->m_Bg, panel.m_Button_Confirm, panel.m_Button_Cancel, panel.m_Bg_Panel->m_Button_Close});
}

void UIFleetPromoteWindow::SetTips(bool isTips) {
    using Page = lobby::UI_FleetPromote_Panel::Page_c1;
    mMain->m_FleetPromote_Panel->m_c1->SetSelectedPage(isTips ? Page::tips : Page::promote);
}

// UIFleetWindow::CloseIfNoMember hides the windows of this layer.
WINDOW(UIFleetPromoteWindow, .layer = UILayerOrder::POP, .blurred = true)
