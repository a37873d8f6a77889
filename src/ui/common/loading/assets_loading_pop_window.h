// The download of all that the build came without, and the reward for letting it finish.
#pragma once

#include "services/assets_loading_service.h"
#include "ui/framework/ui_window.h"

class CommonItemData;

namespace common {
class UI_AssetsLoading_Window;
}

class UIAssetsLoadingPopWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

private:
    // The values are page indexes of the controller m_c1 (0, 1 and 2), so their order must match
    // its pages.
    enum Page { Running, RunningWithReward, Completed };

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnDownloadCompleted();
    void ShowRewards();
    void AddCells(const std::shared_ptr<CommonItemData>& item);
    void ShowRewardState();
    void OnRewardItemClick();
    void OnTakeReward(const protocol::TakeAssetsLoadingRewardAckMsg& answer);

    // Set in Init. The service's signals are connected only in OnShow.
    common::UI_AssetsLoading_Window* mMain = nullptr;
    // Filled by AddCells, and kept until the next ShowRewards because the claim window needs it.
    std::vector<std::shared_ptr<CommonItemData>> mCommonItemDataList;
};
