/*
 * A pop-up that needs no data from this class and closes by a click on its background or close
 * button.
 */
#include "ui/modes/level_detail_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_LevelDetail_Main_Transition.h"

void UILevelDetailInfoWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_background, mMain->m_LevelDetail_Main->m_Window->m_Button_Close});
}

WINDOW(UILevelDetailInfoWindow, .layer = UILayerOrder::POP)
