#include "ui/framework/ui_navigation_window.h"

#include "engine/ui/touches.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/window_scene.h"

void UINavigationWindow::NavBeginInit(std::any data, Callback<void()> callback) {
    TransitionShow();
    if (data.has_value()) SetData(std::move(data));
    ui::Touches::Instance().LetSee();
    callback();
}

void UINavigationWindow::Back() {
    UIWindowManager::Instance().NavBackShowWindowFromWindow(
        *this, Guard(this, &UINavigationWindow::OnShowBackNavigationWindow));
}

void UINavigationWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) Back();
}

// It comes with its data, and with the scene that it stands before.
void UINavigationWindow::PreloadBeforeLastViewExit(std::any data, Callback<void()> callback) {
    const Callback<void()> loadScene = Guard(this, [this, callback] {
        if (const auto* staged = dynamic_cast<const WindowWithScene*>(this))
            staged->LoadCurrentScene(Unguarded([callback](AdditiveSceneLoadTask*) { callback(); }));
        else callback();
    });
    if (!IsNeedPreload) return loadScene();
    mPreloading = std::make_shared<BusyIndicator>();
    UIWindowManager::Instance().PreLoadWindow(mUrl, std::move(data), Guard(this, [this, loadScene] {
                                                  mPreloading = nullptr;
                                                  loadScene();
                                              }));
}
