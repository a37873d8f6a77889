// While the player waits for a ship that is not on the device yet: how far its download is.
#pragma once

#include "services/assets_loading/assets_loading_service.h"
#include "ui/framework/ui_window.h"

class UIAssetsLoadingMiniWindow : public UIWindow {
public:
    explicit UIAssetsLoadingMiniWindow(std::string url) : UIWindow(std::move(url)) { DeviceBackButtonEnabled = false; }
    void InitProgress(const AssetsLoadingService::Progress& progress) { OnOnDemandDownloadUpdated(progress); }

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnOnDemandDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnOnDemandDownloadCompleted() { Hide(); }

    AssetsLoadingService* mAssetsLoadingService = nullptr;
};
