// Shows the download progress of a missing ship that the player is waiting for.
#pragma once

#include "services/assets_loading/assets_loading_service.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_AssetsLoading_Mini;
}

class UIAssetsLoadingMiniWindow : public WindowOf<common::UI_AssetsLoading_Mini> {
public:
    UIAssetsLoadingMiniWindow();
    void InitProgress(const AssetsLoadingService::Progress& progress) { OnOnDemandDownloadUpdated(progress); }

private:
    void Init() override;
    void OnShow() override;
    void OnOnDemandDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnOnDemandDownloadCompleted() { Hide(); }

    AssetsLoadingService* mAssetsLoadingService = nullptr;
};
