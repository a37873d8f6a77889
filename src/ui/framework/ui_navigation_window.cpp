/*
 * Takes a page through its turns in navigation: it preloads while the previous page is still up,
 * shows itself once its scene is there, and hands going back to the window manager. Each step
 * reports its end through a callback.
 */
#include "ui/framework/ui_navigation_window.h"

#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/window_scene.h"

// Shows the window only after its scene has loaded.
void UINavigationWindow::NavBeginInit(std::any data, Callback<void()> callback) {
    const auto show = [this, data, callback] {
        // Stop if the player has opened another page.
        if (UIWindowManager::Instance().GetCurrentNavigationWindow(LayerOrder()) != this) return;
        // The window is shown at once and only the fade-in goes on afterwards, so a first OnShow
        // runs before SetData.
        TransitionShow();
        if (data.has_value()) SetData(data);
        callback();
    };
    const auto* staged = dynamic_cast<const WindowWithScene*>(this);
    if (staged) staged->LoadCurrentScene(Guard(this, [show](AdditiveSceneLoadTask*) { show(); }));
    else show();
}

void UINavigationWindow::Back() {
    UIWindowManager::Instance().NavBackShowWindowFromWindow(
        *this, Guard(this, &UINavigationWindow::OnShowBackNavigationWindow));
}

void UINavigationWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) Back();
}

void UINavigationWindow::PreloadBeforeLastViewExit(std::any data, Callback<void()> callback) {
    if (!IsNeedPreload) return callback();
    // Held until the preload calls back, or until this window is gone.
    mPreloading = std::make_shared<BusyIndicator>();
    UIWindowManager::Instance().PreLoadWindow(mUrl, std::move(data), Guard(this, [this, callback] {
                                                  mPreloading = nullptr;
                                                  callback();
                                              }));
}
