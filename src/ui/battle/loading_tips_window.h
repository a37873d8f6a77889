// Covers the transition into a battle with a picture, a tip and a progress bar.
#pragma once

#include "services/assets_loading/assets_loading_service.h"
#include "ui/common/ui_scene_loading_window.h"

namespace common {
class UI_LoadingTips_Main;
}

class UILoadingTipsWindow : public WindowOf<common::UI_LoadingTips_Main>, public ISceneLoading {
public:
    // Opens the window with a random tip, after loading the tip's picture.
    static void PreLoadOnShow(Callback<void(UILoadingTipsWindow*)> callback);

    UILoadingTipsWindow();
    void OnUpdateProgress(float progress) override;
    // Shows the download of missing ships.
    void ChangeToAssetsLoadingState(const AssetsLoadingService::Progress& progress);

private:
    void OnShow() override;
    void OnHide() override;
    void OnDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnDownloadCompleted();
};
