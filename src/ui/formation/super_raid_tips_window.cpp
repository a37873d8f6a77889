/*
 * Puts the multiplier into the title and lets three controls close the window.
 */
#include "ui/formation/super_raid_tips_window.h"

#include "config/loc.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_SuperRaid_Tips_Panel_Transition.h"

void UISuperRaidTipsWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_ButtonConfirm, mMain->m_Bg_Panel->m_Button_Close});
}

void UISuperRaidTipsWindow::SetData(std::any rate) {
    // The cast throws unless `rate` holds exactly a uint32_t; an int is not converted.
    mMain->m_title->SetText(Loc("LOC_SUPER_RAID_PANEL_TIPS", std::any_cast<uint32_t>(rate)));
}

WINDOW(UISuperRaidTipsWindow, .layer = UILayerOrder::POP)
