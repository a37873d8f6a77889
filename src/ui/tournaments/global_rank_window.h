// The ranking of all players in a tournament, from all groups.
#pragma once

#include "services/tournaments/tournament_service.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/tournaments/rank_list_item.h"

namespace lobby {
class UI_Tournaments_GlobalRank_Main;
}

// Needs SetData with a complete tour before it can draw a ranking; until then the timer does
// nothing.
class UITournamentGlobalRankMainWindow : public NavigationWindowOf<lobby::UI_Tournaments_GlobalRank_Main>,
                                         public ICommonTopBar {
public:
    void SetData(std::any tour) override;  // a TournamentService::Tour

    LobbyCommonTopBar TopBar() override { return mTopBar; }
    std::string BackPageUrl() const override;
    void OnShowBackNavigationWindow(UINavigationWindow* page) override;

private:
    void Init() override;
    void OnShow() override;
    void OnTimerUpdate();
    void OnActivityClose();
    void ShowRanking();
    std::vector<RankListItemInfo> MakeRanks() const;
    // Waits for the names, then drops its result if another tour was set meanwhile.
    Task<> RefreshRankList();
    Task<> RankRewardListClickCallback(int rewardId);

    LobbyCommonTopBar mTopBar;
    TournamentService::Tour mTourInfo;  // null until its data has loaded
    // Set by ShowRanking when the global time left is below 0. Allows claims and keeps the timer
    // from handling one closing twice.
    bool mIsClosed = false;
};
