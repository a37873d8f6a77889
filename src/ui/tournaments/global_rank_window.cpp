/*
 * Shows the ranking across groups with its rewards and countdown, and claims the player's reward
 * once the ranking has closed. SetData stores the tour, and ShowRanking fills the texts, sets
 * mIsClosed and starts RefreshRankList, which waits for the names before it builds the rows. A
 * repeating timer updates the countdown and, at closing, asks the service for the tour again. A
 * claim goes to the server first and redraws the page after a good answer.
 */
#include "ui/tournaments/global_rank_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/loader.h"
#include "engine/ui/scroll_pane.h"
#include "framework/time_manager.h"
#include "items/activity_goods.h"
#include "rules/tournament_groups.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Tournament_GroupReward.h"
#include "ui/lobby/UI_Tournaments_GlobalRank_Main.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tournaments/tournament_info_window.h"

std::string UITournamentGlobalRankMainWindow::BackPageUrl() const {
    return UIWindowManager::Instance().GetUrl<UITournamentInfoMainWindow>();
}

void UITournamentGlobalRankMainWindow::OnShowBackNavigationWindow(UINavigationWindow* page) {
    // Gives the page behind this one the same tour, so it can show the tournament the player came
    // from.
    if (page && mTourInfo) page->SetData(mTourInfo);
}

void UITournamentGlobalRankMainWindow::Init() {
    UINavigationWindow::Init();
    mTopBar.SetLocId(Guard(this, &UITournamentGlobalRankMainWindow::Back));
    mMain->m_Background->Load();
}

void UITournamentGlobalRankMainWindow::OnShow() {
    UINavigationWindow::OnShow();
    mMain->m_RankList->GetScrollPane()->SetShareY(0);
    Every(1000, &UITournamentGlobalRankMainWindow::OnTimerUpdate);
}

void UITournamentGlobalRankMainWindow::SetData(std::any tour) {
    const auto* received = std::any_cast<TournamentService::Tour>(&tour);
    // Incomplete data is ignored and the previous tour stays, because ShowRanking dereferences
    // both pointers.
    if (!received || !*received || !(*received)->ActivityInfo || !(*received)->ActivityInfoConfig) return;
    mTourInfo = *received;
    ShowRanking();
}

void UITournamentGlobalRankMainWindow::ShowRanking() {
    const auto& config = *mTourInfo->ActivityInfoConfig;
    const std::string name = FindPublishedText(config.name());
    mTopBar.SetTitle(name);
    mMain->m_Icon->SetUrl(config.bg());
    mMain->m_GroupEndTime->SetText(
        Loc("LOC_TOURNAMENT_DURATION_TIME",
            HotfixUtils::ServerDateText(mTourInfo->ActivityInfo->record.activity_head().start_time()),
            HotfixUtils::ServerDateText(mTourInfo->CloseTime)));
    mMain->m_EndTips->SetText(Loc("LOC_TOURAMENT_FINISHED_TIPS", name));
    mMain->m_TournametsDesc->SetText(Loc(fmt::format("LOC_TOURAMENT_KEEP_GOING_TIPS_{}", config.sub_type())));
    // Set before the two calls below: MakeRanks reads it to allow claims, and OnTimerUpdate would
    // otherwise treat the closing as new and call back into here.
    mIsClosed = mTourInfo->GlobalCloseLeftTime() < 0;
    RefreshRankList();
    OnTimerUpdate();
}

// Loads the final ranks, whose rewards can be claimed now.
void UITournamentGlobalRankMainWindow::OnActivityClose() {
    // Marks the ranking as closed, so later ticks do not request the tour again.
    ShowRanking();
    const auto show = [this](const TournamentService::Tour& tour) {
        if (tour && tour == mTourInfo && VisibleInHierarchy()) RefreshRankList();
    };
    Service<TournamentService>().TryGetTourInfo(mTourInfo->TourId, Guard(this, show));
}

void UITournamentGlobalRankMainWindow::OnTimerUpdate() {
    using Phase = Layout::Page_c1;
    if (!mTourInfo) return;
    const ActivityInfo* activity = mTourInfo->ActivityInfo;
    if (!activity || activity->isExpired) return UIWindowManager::Instance().NavBackToShowWindow<UILobbyWindow>();
    const int64_t left = mTourInfo->GlobalCloseLeftTime();
    if (left < 0 && !mIsClosed) return OnActivityClose();
    // At 0 the closed page shows already, while claims wait for mIsClosed, which needs a value
    // below 0. Above 0, the page depends on whether the activity itself is still active.
    mMain->m_c1->SetSelectedPage(left < 1 ? Phase::closed : activity->IsActive() ? Phase::open : Phase::running);
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(left < 1 ? activity->EndLeftTime() : left));
}

std::vector<RankListItemInfo> UITournamentGlobalRankMainWindow::MakeRanks() const {
    std::vector<RankListItemInfo> places = MakeRankList(mTourInfo->TopRank.value_or(protocol::TourRankInfo()));
    for (RankListItemInfo& place : places) {
        SetReward(place, GetGlobalRankReward(*mTourInfo->ActivityInfoConfig, place.Rank));
        // Only the player's own row can be claimable or claimed, and only after closing; the two
        // flags exclude each other.
        const bool hasReward = mIsClosed && place.IsPlayer && !place.Rewards.empty();
        place.IsAvaClaim = hasReward && !mTourInfo->ClaimedTopRankReward;
        place.IsClaimed = hasReward && mTourInfo->ClaimedTopRankReward;
    }
    return places;
}

Task<> UITournamentGlobalRankMainWindow::RefreshRankList() {
    const TournamentService::Tour tour = mTourInfo;
    {
        const BusyIndicator busy;
        co_await tour->RefreshNames();
    }
    // Another tour may have been set during the wait; its own refresh fills the list.
    if (tour != mTourInfo) co_return;
    const std::vector<RankListItemInfo> ranks = MakeRanks();
    mMain->m_Nobody->SetVisible(ranks.empty());
    ShowRanks(*mMain->m_RankList, ranks, Guard(this, [this](int reward) { RankRewardListClickCallback(reward); }));
}

Task<> UITournamentGlobalRankMainWindow::RankRewardListClickCallback(int rewardId) {
    // A failed request leaves the page as it was.
    if (!co_await AskServer(Service<TournamentService>().SendTakenTopRankAwardReqMsg(mTourInfo->TourId, rewardId)))
        co_return;
    // The items shown come from the config for the player's rank, not from the answer.
    if (const auto* reward = GetGlobalRankReward(*mTourInfo->ActivityInfoConfig, mTourInfo->PlayerTopRank))
        UIClaimItemsWindow::Show(GoodsRewards(reward->rewards()));
    ShowRanking();
}

WINDOW(UITournamentGlobalRankMainWindow, .fullScreen = true)
