#include "ui/common/assets_loading/assets_loading_mini_window.h"

#include "base/text.h"
#include "engine/ui/text.h"
#include "services/service_manager.h"
#include "ui/common/UI_AssetsLoading_Mini.h"
#include "ui/common/UI_ProgressBar.h"

void UIAssetsLoadingMiniWindow::Init() {
    UIWindow::Init();
    mAssetsLoadingService = ServiceManager::Instance().GetService<AssetsLoadingService>();
}

void UIAssetsLoadingMiniWindow::OnShow() {
    UIWindow::OnShow();
    mAssetsLoadingService->OnOnDemandDownloadUpdated.Add(this, &UIAssetsLoadingMiniWindow::OnOnDemandDownloadUpdated);
    mAssetsLoadingService->OnOnDemandDownloadCompleted.Add(this,
                                                           &UIAssetsLoadingMiniWindow::OnOnDemandDownloadCompleted);
    if (mAssetsLoadingService->IsCompleted()) return Hide();
    const auto* main = GetComponent<common::UI_AssetsLoading_Mini>();
    main->m_ProgressBar->SetValue(mAssetsLoadingService->DownloadProgress().Fraction() * 100);
    main->m_Percent->SetText("");
    main->m_FileProgress->SetText("");
}

void UIAssetsLoadingMiniWindow::OnHide() {
    mAssetsLoadingService->OnOnDemandDownloadUpdated.Remove(this);
    mAssetsLoadingService->OnOnDemandDownloadCompleted.Remove(this);
    UIWindow::OnHide();
}

void UIAssetsLoadingMiniWindow::OnOnDemandDownloadUpdated(const AssetsLoadingService::Progress& progress) {
    const auto* main = GetComponent<common::UI_AssetsLoading_Mini>();
    const float percent = progress.Fraction() * 100;
    main->m_ProgressBar->SetValue(percent);
    main->m_Percent->SetText(Format("{0}%", static_cast<int>(percent)));
    main->m_FileProgress->SetText(Format("{0}/{1}", progress.downloadedCount, progress.totalCount));
}
