/*
 * Fills the loading screen with a random tip and shows progress on it. The picture is loaded
 * before the window opens, and the caller gets the window only once it is filled. During a
 * download the page and the bar follow the download service; on completion the listeners are
 * removed and the normal page returns.
 */
#include "ui/battle/loading_tips_window.h"

#include "base/text.h"
#include "config/loading_tips_info_raw.h"
#include "config/loc.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"
#include "framework/text/number_text.h"
#include "services/service_manager.h"
#include "ui/common/UI_LoadingTips_Main.h"
#include "ui/common/bundled_pictures.h"
#include "ui/framework/ui_window_manager.h"

void UILoadingTipsWindow::PreLoadOnShow(Callback<void(UILoadingTipsWindow*)> callback) {
    const int count = static_cast<int>(loading_tips_info_raw::GetDataList().size());
    // Range excludes its upper end, so 3 tips give ids 1 to 3. The ids must therefore run from 1
    // without gaps.
    const auto* tip = &Need(loading_tips_info_raw::GetData(Random::Instance().Range(1, count + 1)), "loading tip");
    const auto show = [tip, callback](std::shared_ptr<Image> picture) {
        const auto fill = [=](UILoadingTipsWindow* window) {
            // Without a picture, the tip is still shown.
            if (picture) window->mMain->m_background->SetImage(picture);
            window->mMain->m_PageLoader->SetUrl(tip->ui_component);
            window->mMain->m_Desc->SetText(Loc(tip->desc));
            callback(window);
        };
        UIWindowManager::Instance().ShowWindow<UILoadingTipsWindow>(Unguarded(fill));
    };
    LoadBundledPicture(GlobalDefine::UI_SCENE_LOADING_PATH + tip->background, Unguarded(show));
}

UILoadingTipsWindow::UILoadingTipsWindow() { DeviceBackButtonEnabled = false; }

void UILoadingTipsWindow::OnShow() {
    UIWindow::OnShow();
    OnUpdateProgress(0);
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::normal);
}

void UILoadingTipsWindow::OnHide() {
    UIWindow::OnHide();
    // Drops the picture and the page, so a hidden window does not hold them.
    mMain->m_background->SetImage(nullptr);
    mMain->m_PageLoader->SetUrl("");
}

void UILoadingTipsWindow::OnUpdateProgress(float progress) {
    mMain->m_datatext->SetText(Format("{0:0%}", progress));
    mMain->m_Loadingbar->SetValue(progress * 100);
}

void UILoadingTipsWindow::ChangeToAssetsLoadingState(const AssetsLoadingService::Progress& progress) {
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::download);
    // Both listeners stay until OnDownloadCompleted removes them, so hiding the window does not
    // end them.
    Service<AssetsLoadingService>().OnOnDemandDownloadUpdated.Add(this, &UILoadingTipsWindow::OnDownloadUpdated);
    Service<AssetsLoadingService>().OnOnDemandDownloadCompleted.Add(this, &UILoadingTipsWindow::OnDownloadCompleted);
    OnDownloadUpdated(progress);
}

void UILoadingTipsWindow::OnDownloadUpdated(const AssetsLoadingService::Progress& progress) {
    // An update can arrive while the window's layout is not loaded.
    if (!IsLoaded()) return;
    mMain->m_ByteNum->SetText(
        fmt::format("{}/{}", Utils::FormatBytes(progress.downloadedBytes), Utils::FormatBytes(progress.totalBytes)));
    mMain->m_FileNum->SetText(fmt::format("{}/{}", progress.downloadedCount, progress.totalCount));
    OnUpdateProgress(progress.Fraction());
}

void UILoadingTipsWindow::OnDownloadCompleted() {
    // Unsubscribing comes before the check, so it happens even without a layout.
    Service<AssetsLoadingService>().OnOnDemandDownloadUpdated.Remove(this);
    Service<AssetsLoadingService>().OnOnDemandDownloadCompleted.Remove(this);
    if (!IsLoaded()) return;
    OnUpdateProgress(0.8f);  // the rest of the bar is for loading the scene
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::normal);
}

WINDOW(UILoadingTipsWindow, .layer = UILayerOrder::LOADING)
