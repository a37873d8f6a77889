// Shows the progress of the ships' download in the background, and the reward for completing it.
#pragma once

#include "items/item_list.h"
#include "services/assets_loading/assets_loading_service.h"
#include "ui/common/items/common_item_view.h"
#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_AssetsLoading_Main_Transition;
class UI_AssetsLoading_Window;
}  // namespace common

class UIAssetsLoadingPopWindow : public WindowOf<common::UI_AssetsLoading_Main_Transition> {
private:
    // Must run before the other methods, because it sets the pointers and the controller they use
    // without checking.
    void Init() override;
    void OnShow() override;
    void ShowRewards();
    void AddReward(const std::shared_ptr<CommonItemData>& item);
    // Depends on whether the download is complete, so it is applied when a cell is added and again
    // on completion.
    void SetRewardState(ui::Object& cell) const;

    void OnDownloadUpdated(const AssetsLoadingService::Progress& progress);
    void OnDownloadCompleted();
    Task<> OnRewardItemClick();

    common::UI_AssetsLoading_Window* mPanel = nullptr;
    AssetsLoadingService* mAssetsLoadingService = nullptr;
    std::optional<ListTransitionController> mRewardTransitionController;
    // Refilled by ShowRewards and kept until the claim succeeds, when it is passed to the claim
    // window.
    CommonItemList mCommonItemDataList;
};
