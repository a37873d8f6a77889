/*
 * Asks the download service for ships and supplies the function that opens the mini progress
 * window.
 */
#include "ui/common/assets_loading/fetch_ship.h"

#include "services/service_manager.h"
#include "ui/common/assets_loading/assets_loading_mini_window.h"
#include "ui/framework/ui_window_manager.h"

namespace {

void ShowShipDownload(const AssetsLoadingService::Progress& progress) {
    // Captures a copy of the progress, because the window may run this after the caller's
    // reference has expired.
    UIWindowManager::Instance().ShowWindow<UIAssetsLoadingMiniWindow>(
        Unguarded([progress](UIAssetsLoadingMiniWindow* window) { window->InitProgress(progress); }));
}

}  // namespace

void FetchShip(int shipCfgId, Callback<void()> onThere) { FetchShips({shipCfgId}, std::move(onThere)); }

void FetchShips(const std::vector<int>& shipCfgIds, Callback<void()> onThere) {
    Service<AssetsLoadingService>().TryOnDemandDownload(shipCfgIds, std::move(onThere), ShowShipDownload);
}
