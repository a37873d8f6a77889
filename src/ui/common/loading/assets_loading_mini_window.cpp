/*
 * Shows the on-demand download as a bar, a percentage and a file count. OnShow subscribes to the
 * service's two on-demand signals and OnHide drops both subscriptions. In between, each update
 * goes through InitProgress, and completion hides the window.
 */
#include "ui/common/loading/assets_loading_mini_window.h"

#include "engine/ui/progress_bar.h"
#include "engine/ui/text.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Mini.h"
#include "ui/common/UI_ProgressBar.h"

namespace {

AssetsLoadingService& Service() { return *ServiceManager::Instance().GetService<AssetsLoadingService>(); }

}  // namespace

void UIAssetsLoadingMiniWindow::OnShow() {
    UIWindow::OnShow();
    Service().OnOnDemandDownloadUpdated.Add(this, &UIAssetsLoadingMiniWindow::InitProgress);
    Service().OnOnDemandDownloadCompleted.Add(this, [this] { Hide(); });
    // A download that is already complete may send no further signal to close the window, so this
    // is checked on opening.
    if (Service().IsCompleted()) return Hide();
    auto* main = GetComponent<common::UI_AssetsLoading_Mini>();
    main->m_ProgressBar->SetValue(Service().DownloadProgress().Fraction() * 100);
    // Empties the texts of an earlier showing until the first update fills them.
    main->m_Percent->SetText("");
    main->m_FileProgress->SetText("");
}

void UIAssetsLoadingMiniWindow::InitProgress(const AssetsLoadingService::Progress& progress) {
    auto* main = GetComponent<common::UI_AssetsLoading_Mini>();
    const float percent = progress.Fraction() * 100;
    main->m_ProgressBar->SetValue(percent);
    // The cast cuts off the fraction: 99.9 shows as 99%, so 100% does not appear early.
    main->m_Percent->SetText(fmt::format("{}%", static_cast<int>(percent)));
    main->m_FileProgress->SetText(fmt::format("{}/{}", progress.downloadedCount, progress.totalCount));
}

void UIAssetsLoadingMiniWindow::OnHide() {
    UIWindow::OnHide();
    Service().OnOnDemandDownloadUpdated.Remove(this);
    Service().OnOnDemandDownloadCompleted.Remove(this);
}
