/*
 * Shows the help page of the siege, which closes through the back button in its header.
 */
#include "ui/siege/help_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/siege/UI_Component_FleetSiege_Help.h"

void UIFleetSiegeHelpWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_header->m_Component_ResTitle_Help->m_Button_ResTitle_Back});
}

WINDOW(UIFleetSiegeHelpWindow, .layer = UILayerOrder::POP)
