/*
 * Sets up two boxes that hide on a click. Both Init methods run the base Init first, then give
 * HideOnClick the background and the buttons that close the box.
 */
#include "ui/crews/upgrade/crew_upgrade_tips_windows.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_CrewUpgrade_Desc_Panel.h"
#include "ui/lobby/UI_UpgradeInstant_Tips_Panel_Transition.h"

void UICrewInstantUpgradeTipsWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_background, mMain->m_n30->m_ButtonConfirm, mMain->m_n30->m_Bg_Panel->m_Button_Close});
}

void UICrewUpgradeDescWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_background->m_Button_Close});
}

WINDOW(UICrewInstantUpgradeTipsWindow, .layer = UILayerOrder::POP, .blurred = true)
WINDOW(UICrewUpgradeDescWindow, .layer = UILayerOrder::POP, .blurred = true)
