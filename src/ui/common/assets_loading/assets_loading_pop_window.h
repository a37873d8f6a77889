// The ships that come while the player plays: how many are here, and what there is for waiting until all are.
#pragma once

#include "items/item_list.h"
#include "services/assets_loading/assets_loading_service.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_AssetsLoading_Window;
}

class UIAssetsLoadingPopWindow : public UIWindow {
public:
    using UIWindow::UIWindow;

private:
    void Init() override;
    void OnShow() override;
    void ShowRewards();
    void AddReward(const std::shared_ptr<CommonItemData>& item);
    void SetRewardState(ui::Object& cell) const;

    void OnDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnDownloadCompleted();
    void OnRewardItemClick();
    void OnTakeReward(bool isOk);

    common::UI_AssetsLoading_Window* mMain = nullptr;
    AssetsLoadingService* mAssetsLoadingService = nullptr;
    std::optional<ListTransitionController> mRewardTransitionController;
    CommonItemList mCommonItemDataList;
};
