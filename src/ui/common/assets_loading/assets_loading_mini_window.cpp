/*
 * Shows the progress of an on-demand download. OnShow subscribes to the service and hides the
 * window at once if the download has already completed; otherwise each update sets the bar, the
 * percentage and the file count.
 */
#include "ui/common/assets_loading/assets_loading_mini_window.h"

#include "base/text.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Mini.h"
#include "ui/framework/ui_window_manager.h"

UIAssetsLoadingMiniWindow::UIAssetsLoadingMiniWindow() { DeviceBackButtonEnabled = false; }

void UIAssetsLoadingMiniWindow::Init() {
    UIWindow::Init();
    mAssetsLoadingService = ServiceManager::Instance().GetService<AssetsLoadingService>();
}

void UIAssetsLoadingMiniWindow::OnShow() {
    UIWindow::OnShow();
    Listen(mAssetsLoadingService->OnOnDemandDownloadUpdated, &UIAssetsLoadingMiniWindow::OnOnDemandDownloadUpdated);
    Listen(mAssetsLoadingService->OnOnDemandDownloadCompleted, &UIAssetsLoadingMiniWindow::OnOnDemandDownloadCompleted);
    if (mAssetsLoadingService->IsCompleted()) return Hide();
    // The bar starts at the progress reached so far, while both texts stay empty until the first
    // update.
    mMain->m_ProgressBar->SetValue(mAssetsLoadingService->DownloadProgress().Fraction() * 100);
    mMain->m_Percent->SetText("");
    mMain->m_FileProgress->SetText("");
}

void UIAssetsLoadingMiniWindow::OnOnDemandDownloadUpdated(const AssetsLoadingService::Progress& progress) {
    const float percent = progress.Fraction() * 100;
    mMain->m_ProgressBar->SetValue(percent);
    // The cast cuts off the fraction, so 99.6 shows as 99% and not as 100%.
    mMain->m_Percent->SetText(Format("{0}%", static_cast<int>(percent)));
    mMain->m_FileProgress->SetText(Format("{0}/{1}", progress.downloadedCount, progress.totalCount));
}

WINDOW(UIAssetsLoadingMiniWindow, .layer = UILayerOrder::LOADING)
