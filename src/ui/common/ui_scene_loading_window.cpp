/*
 * Shows a loading screen with a randomly chosen picture and the progress as both a number and a
 * bar.
 */
#include "ui/common/ui_scene_loading_window.h"

#include "base/text.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"
#include "ui/common/UI_SceneLoading.h"
#include "ui/framework/ui_window_manager.h"

UISceneLoadingWindow::UISceneLoadingWindow() {
    mShouldDestroyOnHide = false;
    DeviceBackButtonEnabled = false;
}

void UISceneLoadingWindow::OnShow() {
    UIWindow::OnShow();
    // The window survives hiding, so the progress of the previous load must be cleared.
    SetProgress(0);
    const std::string picture =
        fmt::format("{}loading_{}", GlobalDefine::UI_SCENE_LOADING_PATH, Random::Instance().Range(0, 2));
    mMain->m_icon->SetIcon(picture);
}

void UISceneLoadingWindow::SetProgress(float progress) {
    // Expects a fraction: 0.42 appears as 42% and sets the bar to 42.
    mMain->m_title->SetText(Format("{0:0%}", progress));
    mMain->m_ProgressBar->SetValue(progress * 100);
}

WINDOW(UISceneLoadingWindow, .layer = UILayerOrder::LOADING)
