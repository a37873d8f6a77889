// A special action's levels and possible rewards.
#pragma once

#include <optional>

#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

class SpecialActionLevelSelectWindowProxy;
struct SpecialActionLevelItemModel;
struct special_action_info_raw;

namespace lobby {
class UI_SpecialAction_Level_item;
class UI_SpecialAction_SelectLevel_Main;
}  // namespace lobby

class UISpecialActionLevelSelectWindow : public NavigationWindowOf<lobby::UI_SpecialAction_SelectLevel_Main>,
                                         public ICommonTopBar {
public:
    static void Show(const special_action_info_raw& action);
    // Goes back to a levels window that is already in the navigation history, or opens one if
    // there is none.
    static void BackShow(const special_action_info_raw& action);

    // If the action is closed, first offers to open it for a day.
    static void ShowOrOffer(const special_action_info_raw& action, Callback<void()> onShown = {});

    using UINavigationWindow::SetData;
    // The using declaration above keeps the base class's SetData callable; without it this
    // overload would hide it.
    void SetData(const special_action_info_raw& action);

    LobbyCommonTopBar TopBar() override { return mTopBar; }
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void WatchEnd();
    void OnTimeUpdate();

    // The proxy raises this before the reward event, so code here must not rely on the drop lists
    // being up to date.
    void OnUpdateLevelItems(const std::vector<SpecialActionLevelItemModel>& levels);
    void FillLevel(lobby::UI_SpecialAction_Level_item& row, const SpecialActionLevelItemModel& model);
    void OnUpdateRewardItems();
    void AddOffers();
    void AddSpecialDrops(const special_action_info_raw& action);
    void AddCommonDrops();

    // Null until Init, which creates it and subscribes to its events.
    SpecialActionLevelSelectWindowProxy* mProxy = nullptr;
    LobbyCommonTopBar mTopBar;
    // Optional because it needs the level list of the main view; it is empty until Init and must
    // not be used earlier.
    std::optional<ListTransitionController> mListTransitionController;
};
