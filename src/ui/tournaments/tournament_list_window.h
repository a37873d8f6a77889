// The tournaments that are announced, run, or can still be claimed.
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
    static void OpenTournament(int tourId);  // once it is loaded
    static void OpenListOrTournament();      // the only one that there is, if it has begun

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

    std::vector<int> mTourIds;       // of the rows
    std::set<int> mLoadingTourInfo;  // asked for since it was opened
};
