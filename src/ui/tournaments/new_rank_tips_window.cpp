/*
 * Announces a new group rank and takes the player to that tournament on a tap. The listener at the
 * end turns the service's rank event into a tip, SetData receives it as a TipsEvent and keeps the
 * data, and OnTipsClick uses the stored id to get the tour and open its page.
 */
#include "ui/tournaments/new_rank_tips_window.h"

#include "config/loc.h"
#include "services/service_manager.h"
#include "ui/common/UI_TouranmentNewRankTips.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/lobby_top_bar_window.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/tournaments/tournament_info_window.h"

void UITournamentNewRankTipsWindow::Init() {
    UIWindow::Init();
    EnableTouchableOnPlayTransition = true;  // the player can tap elsewhere while the banner appears
    mMain->m_Tips->onClick.Add(this, &UITournamentNewRankTipsWindow::OnTipsClick);
}

void UITournamentNewRankTipsWindow::SetData(const TipsEvent& tipsEvent) {
    const auto* data = std::any_cast<TournamentNewRankTipsData>(&tipsEvent.Data);
    // Any other event leaves the banner and its data unchanged.
    if (tipsEvent.EventType != TipsEventType::TOURNAMENT_RANK || !data) return;
    mTipsData = *data;
    mMain->m_Tips->m_title->SetText(Loc("LOC_NEW_TOURNAMENT_RANK", data->Rank));
}

void UITournamentNewRankTipsWindow::OnTipsClick() {
    if (!mTipsData) return;
    const int tourId = mTipsData->TourId;
    Hide();
    auto& windows = UIWindowManager::Instance();
    windows.HideAllPopWindows(UILayerOrder::POP);
    // The shared top bar is spared, because the page opened below uses it.
    windows.HideAllPopWindows(UILayerOrder::DEFAULT, {windows.GetUrl<UILobbyTopBarWindow>()});
    windows.HideAllPopWindows(UILayerOrder::MESSAGE_BOX);
    // The callback captures nothing from this window, which is hidden by now. A null tour opens no
    // page.
    Service<TournamentService>().TryGetTourInfo(tourId, [](const TournamentService::Tour& tour) {
        if (tour) UIWindowManager::Instance().NavToShowWindow<UITournamentInfoMainWindow>(tour);
    });
}

GATHERED(ServiceManager&) {
    auto& tournaments = Service<TournamentService>();
    tournaments.OnNewGroupRank.Add(&tournaments, [](const TournamentNewRankTipsData& rank) {
        if (rank.Rank <= 0) return;  // no ranks yet, because the tournament has restarted
        PopTipsManager::Instance().AddTips(TipsEventType::TOURNAMENT_RANK, rank, true);
    });
}

WINDOW(UITournamentNewRankTipsWindow, .layer = UILayerOrder::MESSAGE_BOX)
