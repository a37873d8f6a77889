// A tournament: the ranking of the player's group, and the rewards for points.
#pragma once

#include "services/tournaments/tournament_service.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/tournaments/rank_list_item.h"

namespace protocol {
class UpdateAchievementTasksNtfMsg;
}

namespace lobby {
class UI_Tournament_PointsReward;
class UI_Tournaments_Info_Main;
}  // namespace lobby

class UITournamentInfoMainWindow : public NavigationWindowOf<lobby::UI_Tournaments_Info_Main>, public ICommonTopBar {
public:
    void SetData(std::any tour) override;  // a TournamentService::Tour

    LobbyCommonTopBar TopBar() override { return mTopBar; }
    std::string BackPageUrl() const override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();
    void ShowTournament();
    void ShowPhase();
    void GoToLobby();

    // --- The group's ranking
    void MakeGroupRanks();
    Task<> RefreshRankList();
    Task<> GroupRewardListClickCallback(int rewardId);
    void OnChangeNameRsp(protocol::RetCode retCode);

    // --- Rewards for points
    // The order must match the pages of m_c1 in the layout of UI_Tournament_PointsReward.
    enum class PointsState { Short, Due, Rename, Claimed };
    PointsState StateOf(int index) const;
    void RefreshPointsRewardList();
    void SetPointsReward(lobby::UI_Tournament_PointsReward& entry, int index);
    Task<> OnPointListItemClick(int index);
    Task<> OnButtonClaimAllClick();
    void ShowClaimedRewards(const TournamentService::Ids& points, int rename, int groupRank) const;
    void OnUpdateAchievementTasksNtfMsgRsp(const protocol::UpdateAchievementTasksNtfMsg& notice);

    void OnButtonInfoClick();
    void OnButtonGoClick();
    void OnGlobalLeaderBoardClick();

    LobbyCommonTopBar mTopBar;
    TournamentService::Tour mTourInfo;  // null until its data has loaded
    std::vector<RankListItemInfo> mGroupRankListItemInfos;
};
