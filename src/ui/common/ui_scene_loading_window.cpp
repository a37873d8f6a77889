#include "ui/common/ui_scene_loading_window.h"

#include "base/text.h"
#include "engine/random.h"
#include "engine/ui/loader.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"
#include "framework/asset_paths.h"
#include "ui/common/UI_ProgressBar.h"
#include "ui/common/UI_SceneLoading.h"

UISceneLoadingWindow::UISceneLoadingWindow(std::string url) : UIWindow(std::move(url)) {
    mShouldDestroyOnHide = false;
    DeviceBackButtonEnabled = false;
}

void UISceneLoadingWindow::OnShow() {
    UIWindow::OnShow();
    SetProgress(0);
    const std::string picture =
        fmt::format("{}loading_{}", GlobalDefine::UI_SCENE_LOADING_PATH, Random::Instance().Range(0, 2));
    GetComponent<common::UI_SceneLoading>()->m_icon->SetIcon(picture);
}

void UISceneLoadingWindow::SetProgress(float progress) {
    auto* main = GetComponent<common::UI_SceneLoading>();
    main->m_title->SetText(Format("{0:0%}", progress));
    main->m_ProgressBar->SetValue(progress * 100);
}
