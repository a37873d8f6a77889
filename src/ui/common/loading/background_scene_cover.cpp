/*
 * Sets up a cover that fades out when it hides and is then kept for the next use.
 */
#include "ui/common/loading/background_scene_cover.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipBackgroundSceneLoading.h"

UIShipBackgroundSceneLoadingWindow::UIShipBackgroundSceneLoadingWindow() {
    mPlayFadeOutTransication = true;
    EnableTouchableOnPlayTransition = true;  // the player can tap other windows while the cover fades
    DeviceBackButtonEnabled = false;
    mShouldDestroyOnHide = false;
}

// Stopping the fade leaves the parts as transparent as they were, so each one's alpha is reset.
void UIShipBackgroundSceneLoadingWindow::KillFadeOut() {
    mMain->m_FadeOut->Stop();
    mMain->m_BG->SetAlpha(1);
    mMain->m_gra->SetAlpha(1);
    mMain->m_anis->SetAlpha(1);
}

WINDOW(UIShipBackgroundSceneLoadingWindow, .layer = UILayerOrder::BACKGROUND)
