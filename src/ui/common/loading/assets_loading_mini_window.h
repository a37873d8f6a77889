// How far the download of a ship is that the player wants to see now.
#pragma once

#include "services/assets_loading_service.h"
#include "ui/framework/ui_window.h"

class UIAssetsLoadingMiniWindow : public UIWindow {
public:
    explicit UIAssetsLoadingMiniWindow(std::string url) : UIWindow(std::move(url)) { DeviceBackButtonEnabled = false; }

    void InitProgress(const AssetsLoadingService::Progress& progress);  // where it starts

private:
    void OnShow() override;
    void OnHide() override;
};
