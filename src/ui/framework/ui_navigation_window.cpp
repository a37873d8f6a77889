#include "ui/framework/ui_navigation_window.h"

#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"

void UINavigationWindow::NavBeginInit(std::any data, Callback<void()> callback) {
    TransitionShow();
    if (data.has_value()) SetData(std::move(data));
    callback();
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
    mPreloading = std::make_shared<BusyIndicator>();
    UIWindowManager::Instance().PreLoadWindow(mUrl, std::move(data), Guard(this, [this, callback] {
                                                  mPreloading = nullptr;
                                                  callback();
                                              }));
}
