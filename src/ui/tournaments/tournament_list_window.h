// The tournaments that are announced, active, or have claimable rewards.
#pragma once

#include <set>
#include <vector>

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"

struct ActivityInfo;

namespace lobby {
class UI_Tournaments_List_Main;
class UI_Tournaments_List_item;
}  // namespace lobby

class UITournamentListWindow : public NavigationWindowOf<lobby::UI_Tournaments_List_Main>, public ICommonTopBar {
public:
    static void OpenTournament(int tourId);  // opens the tournament as soon as its data is loaded
    static void OpenListOrTournament();      // opens the tournament if it is the only one and has begun

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();
    void UpdateActivityEventsList();
    void SetRow(lobby::UI_Tournaments_List_item& listItem, int tourId);
    static void UpdateEventListItemCountTime(lobby::UI_Tournaments_List_item& listItem, const ActivityInfo& activity);
    static void OnListItemClick(int tourId);
    void LoadTournament(int tourId);

    std::vector<int> mTourIds;
    std::set<int> mLoadingTourInfo;  // ids of tournaments requested since the window was opened
};
