/*
 * Drives the lobby button: it picks one tournament to display, renews its countdown every second
 * and marks claimable rewards. Showing the button and reloading the activity data both pick anew
 * and then load the opened tours. Their arrival picks once more, since the player's ranks may now
 * be known, and queues pop-ups for rankings that closed today. RefreshFirstActivityInfo sets
 * mFirstActivityInfo, and the timer reads it.
 */
#include "ui/tournaments/tournaments_button_view.h"

#include <algorithm>

#include "config/localized_units.h"
#include "framework/time_manager.h"
#include "services/service_manager.h"
#include "ui/lobby/UI_Button_Tournaments.h"
#include "ui/tournaments/tournament_list_window.h"
#include "ui/tournaments/tournament_order.h"
#include "ui/tournaments/tournament_pop_ups.h"

namespace {

// The end of a ranking is announced only to players within these places, in the group and
// globally.
constexpr int kGroupPlacesTold = 10, kGlobalPlacesTold = 100;

// Both ends count: for 10 places, 1 and 10 pass while 0 and 11 do not. A rank of 0 thus brings no
// pop-up.
bool IsAmongFirst(int place, int count) { return 1 <= place && place <= count; }

bool HasClosedToday(int64_t closeTime) {
    // The first test rules out a close time that is still to come, so the day count is taken only
    // for past ones.
    return closeTime < ServerNow() &&
           TimeManager::Instance().ElapsedDaysBySec(static_cast<uint32_t>(closeTime), 0) == 0;
}

// The two rankings have close times of their own, so they are checked separately and one tour can
// queue both pop-ups. Rookie tours get none for the global ranking.
void QueueEndPopUps(const TournamentService::Tour& tour) {
    const ActivityInfo* activity = tour->ActivityInfo;
    if (!activity || !tour->ActivityInfoConfig) return;
    if (activity->IsCloseNotEnd() && HasClosedToday(activity->record.activity_head().close_time()) &&
        IsAmongFirst(tour->PlayerGroupRank, kGroupPlacesTold))
        QueueTournamentPopUp(tour, TournamentPopUp::GroupEnd);
    if (!tour->IsRookie() && activity->IsValid() && HasClosedToday(tour->GlobalCloseTime) &&
        IsAmongFirst(tour->PlayerTopRank, kGlobalPlacesTold))
        QueueTournamentPopUp(tour, TournamentPopUp::GlobalRankEnd);
}

}  // namespace

void UITournamentsButtonView::Init() { mMain->onClick.Add(this, &UITournamentsButtonView::OnEventsButtonClick); }

void UITournamentsButtonView::OnShow() {
    // The button first shows what the services already hold; LoadOpened then asks for the rest.
    RefreshFirstActivityInfo();
    Every(1000, &UITournamentsButtonView::UpdateFirstActivityCountTime);
    Listen(Service<ActivityService>().OnReloadActivityDataAckMsgRsp,
           &UITournamentsButtonView::OnReloadActivityDataAckMsgRsp);
    LoadOpened();
}

void UITournamentsButtonView::OnReloadActivityDataAckMsgRsp() {
    RefreshFirstActivityInfo();
    LoadOpened();
}

void UITournamentsButtonView::LoadOpened() {
    Service<TournamentService>().TryGetOpenedTourInfo(Guard(this, &UITournamentsButtonView::OnGetOpenedTourInfo));
}

void UITournamentsButtonView::OnGetOpenedTourInfo(const TournamentService::Tours& tours) {
    // The answer can arrive after the lobby was left. Nothing is drawn or queued then, and the
    // next OnShow loads again.
    if (tours.empty() || !IsLoaded() || !VisibleInHierarchy()) return;
    RefreshFirstActivityInfo();
    std::ranges::for_each(tours, QueueEndPopUps);
    RefreshRedDot();
}

// --- The displayed tournament

ActivityInfo* UITournamentsButtonView::GetFirstActivityInfo() const {
    const auto tournaments = TournamentsInOrder();
    // A tournament in which the player has a group rank goes before the usual order. If the first
    // has rank 0, the second is not loaded and the third has rank 4, the third is displayed; with
    // no rank anywhere it is the first.
    const auto ranked = std::ranges::find_if(tournaments, [](const ActivityInfo* activity) {
        const auto tour = Service<TournamentService>().GetTourInfo(activity->Id());
        return tour && tour->PlayerGroupRank > 0;
    });
    if (ranked != tournaments.end()) return *ranked;
    return tournaments.empty() ? nullptr : tournaments.front();
}

void UITournamentsButtonView::RefreshFirstActivityInfo() {
    const ActivityInfo* before = mFirstActivityInfo;
    const auto rookieTour = before ? Service<TournamentService>().GetTourInfo(before->Id()) : nullptr;
    // This has to be worked out before mFirstActivityInfo is replaced below, as it concerns the
    // tournament displayed so far.
    const bool hasRookieTourEnded = before && before->EndLeftTime() < 1 && rookieTour && rookieTour->IsRookie();
    mFirstActivityInfo = GetFirstActivityInfo();
    // Reloads and loaded tours call this method too, so the timer of the previous call must go
    // before a new one is set.
    StopTimer(&UITournamentsButtonView::RefreshFirstActivityInfo);
    if (!mFirstActivityInfo) return SetVisible(false);
    // Picks again one second after the end: 90 seconds left give 91000 ms. A negative time counts
    // as 0 and gives 1000 ms, so the method does not call itself without a pause.
    After(std::max<int64_t>(mFirstActivityInfo->EndLeftTime(), 0) * 1000 + 1000,
          &UITournamentsButtonView::RefreshFirstActivityInfo);
    UpdateFirstActivityCountTime();
    RefreshRedDot();
    // The answer comes back through OnGetOpenedTourInfo, which calls this method again with the
    // new tours.
    if (hasRookieTourEnded) LoadOpened();
}

void UITournamentsButtonView::UpdateFirstActivityCountTime() {
    const ActivityInfo* activity = mFirstActivityInfo;
    if (!activity) return;
    const auto tour = Service<TournamentService>().GetTourInfo(activity->Id());
    const bool hasPlace = tour && tour->PlayerGroupRank > 0;
    mMain->m_c3->SetSelectedIndex(hasPlace);
    mMain->m_Rank->SetText(hasPlace ? std::to_string(tour->PlayerGroupRank) : "");
    mMain->m_c1->SetSelectedIndex(activity->IsValid());
    if (!activity->IsValid()) return;
    // Counts to the next stage still ahead: the close, then the global close, then the end. With
    // 0, 300 and 900 seconds left, it shows 300. A tour that is not loaded skips the middle stage.
    const int64_t left = activity->CloseLeftTime() >= 1             ? activity->CloseLeftTime()
                         : tour && tour->GlobalCloseLeftTime() >= 1 ? tour->GlobalCloseLeftTime()
                                                                    : activity->EndLeftTime();
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
}

void UITournamentsButtonView::RefreshRedDot() {
    mMain->m_c2->SetSelectedIndex(Service<TournamentService>().IsHasRewardClaim());
}

void UITournamentsButtonView::OnEventsButtonClick() { UITournamentListWindow::OpenListOrTournament(); }
