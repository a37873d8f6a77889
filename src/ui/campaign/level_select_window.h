// A chapter of the campaign, with its levels and possible rewards.
#pragma once

#include <optional>

#include "ui/common/list_transition_controller.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

// Declarations are enough here, since the header uses these types only through pointers,
// references and template arguments.
class CampaignLevelSelectWindowProxy;
struct CampaignLevelItemModel;
struct campaign_dropshow_raw;
struct campaign_info_raw;
struct campaign_level_raw;

namespace lobby {
class UI_Level_item;
class UI_SelectLevel_Main;
}  // namespace lobby

class UICampaignLevelSelectWindow : public NavigationWindowOf<lobby::UI_SelectLevel_Main>, public ICommonTopBar {
public:
    static void Show(const campaign_level_raw& level);  // opens the level's chapter
    static void Show(int chapterId, int hard);
    static void BackShow(const campaign_level_raw& level);  // returns to the open window, or opens one

    using UINavigationWindow::SetData;
    // Does nothing if the proxy already has this difficulty and this very row. The using line
    // above keeps the inherited overloads visible, which this one would otherwise hide.
    void SetData(int hard, const campaign_info_raw& chapter);

    LobbyCommonTopBar TopBar() override { return mLobbyCommonTopBar; }
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    // Runs once a second after OnShow has started it.
    void OnTimeUpdate();
    void OnHardChanged();

    void OnUpdateLevelItems(const std::vector<CampaignLevelItemModel>& levels);
    void FillLevel(lobby::UI_Level_item& row, const CampaignLevelItemModel& model);
    void OnUpdateRewardItems(const campaign_dropshow_raw* drops);
    void ShowCrewSet(const campaign_dropshow_raw* drops);

    // Null until Init creates it. SetData uses it unchecked, so it may only be called after Init.
    CampaignLevelSelectWindowProxy* mProxy = nullptr;
    LobbyCommonTopBar mLobbyCommonTopBar;
    // Optional because it needs the list from the view; Init fills it.
    std::optional<ListTransitionController> mListTransitionController;
};
