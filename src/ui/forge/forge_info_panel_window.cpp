/*
 * Sets up the window so that a click on its background or on the panel's close button hides it.
 */
#include "ui/forge/forge_info_panel_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Forge_Info_Panel_Transition.h"

void UIForgeInfoPanelWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Gacha_Info_Panel->m_Frame->m_Button_Close});
}

WINDOW(UIForgeInfoPanelWindow, .layer = UILayerOrder::POP, .blurred = true)
