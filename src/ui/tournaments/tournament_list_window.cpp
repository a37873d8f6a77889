/*
 * Lists the known tournaments as rows with a countdown each and opens one on a click. A tournament
 * that has begun gets its row once its tour is held by the TournamentService; until then the tour
 * is requested, and its arrival rebuilds the list. A one-second timer renews the countdowns and
 * rebuilds the list when a row no longer fits its tournament's state. The static openers need no
 * instance, so other views can go straight to a tournament.
 */
#include "ui/tournaments/tournament_list_window.h"

#include <algorithm>

#include "config/localized_units.h"
#include "engine/ui/scroll_pane.h"
#include "framework/time_manager.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "services/tournaments/tournament_service.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Tournaments_List_Main.h"
#include "ui/lobby/UI_Tournaments_List_item.h"
#include "ui/lobby/lobby_window.h"
#include "ui/tournaments/tournament_info_window.h"
#include "ui/tournaments/tournament_order.h"

// The callback outlives this function, so both share ownership of the busy indicator. It stays up
// until the answer resets it, before the next window or the error toast appears.
void UITournamentListWindow::OpenTournament(int tourId) {
    const auto busy = std::make_shared<std::optional<BusyIndicator>>();
    busy->emplace();
    Service<TournamentService>().TryGetTourInfo(
        tourId, Unguarded([busy](const TournamentService::Tour& tour) {
            busy->reset();
            if (tour) UIWindowManager::Instance().NavToShowWindow<UITournamentInfoMainWindow>(tour);
            else Toast::ShowLocId("LOC_SYSTEM_ERROR_MSG");
        }));
}

void UITournamentListWindow::OpenListOrTournament() {
    // A single tournament that is merely announced still leads to the list. With no tournaments at
    // all, nothing opens.
    const auto tournaments = TournamentsInOrder();
    if (tournaments.size() == 1 && tournaments.front()->IsValid()) OpenTournament(tournaments.front()->Id());
    else if (!tournaments.empty()) UIWindowManager::Instance().NavToShowWindow<UITournamentListWindow>();
}

LobbyCommonTopBar UITournamentListWindow::TopBar() {
    return LobbyCommonTopBar().SetLocId("LOC_TOURNAMENTS", Guard(this, &UITournamentListWindow::Back));
}

std::string UITournamentListWindow::BackPageUrl() const { return UIWindowManager::Instance().GetUrl<UILobbyWindow>(); }

void UITournamentListWindow::Init() {
    UINavigationWindow::Init();
    mMain->m_Background->Load();
}

void UITournamentListWindow::OnShow() {
    UINavigationWindow::OnShow();
    UpdateActivityEventsList();
    Every(1000, &UITournamentListWindow::OnTimerUpdate);
    Listen(Service<ActivityService>().OnReloadActivityDataAckMsgRsp, &UITournamentListWindow::UpdateActivityEventsList);
    // A new showing starts at the top. UpdateActivityEventsList leaves the scroll position out, as
    // it also runs while the player is reading the list.
    mMain->m_TournamentList->GetScrollPane()->SetShareY(0);
}

void UITournamentListWindow::OnHide() {
    UINavigationWindow::OnHide();
    // Forgetting the requests lets the next showing ask again for tours whose answer failed or
    // came while the window was hidden.
    mLoadingTourInfo.clear();
}

// Keeps announced tournaments and those whose tour is loaded, and requests the others. With 5
// announced, 7 begun and loaded, and 8 begun but not loaded, mTourIds becomes 5, 7 and a request
// goes out for 8. Row n of the list belongs to mTourIds[n], which OnTimerUpdate relies on.
void UITournamentListWindow::UpdateActivityEventsList() {
    mTourIds.clear();
    for (const ActivityInfo* activity : TournamentsInOrder())
        if (!activity->IsValid() || Service<TournamentService>().GetTourInfo(activity->Id()))
            mTourIds.push_back(activity->Id());
        else LoadTournament(activity->Id());
    mMain->m_TournamentList->Fill<lobby::UI_Tournaments_List_item>(mTourIds,
                                                                   Guard(this, &UITournamentListWindow::SetRow));
}

void UITournamentListWindow::LoadTournament(int tourId) {
    // The insertion fails if the id is already there, so rebuilds during a pending request do not
    // send it twice.
    if (!mLoadingTourInfo.insert(tourId).second) return;
    Service<TournamentService>().SendLoadTourInfoReqMsg(
        tourId, Guard(this, [this, tourId](const TournamentService::Tour& tour) {
            // After a failed answer the id stays in the set, so later rebuilds do not repeat the
            // request until the window has been hidden and shown again.
            if (!tour || !Visible()) return;
            mLoadingTourInfo.erase(tourId);
            UpdateActivityEventsList();
        }));
}

void UITournamentListWindow::SetRow(lobby::UI_Tournaments_List_item& listItem, int tourId) {
    auto& activities = Service<ActivityService>();
    const ActivityInfo* activity = activities.GetActivityInfo(tourId);
    const auto config = ActivityService::GetTournamentActivityInfoConfig(tourId);
    if (!activity || !config) return;
    const auto tour = Service<TournamentService>().GetTourInfo(tourId);
    listItem.m_TournamentsName->SetText(FindPublishedText(config->name()));
    listItem.m_TournamentsDesc->SetText(FindPublishedText(config->desc()));
    listItem.m_Picture->SetUrl(config->bg());
    listItem.m_LimitDesc->SetText(config->limit_desc().empty() ? "" : FindPublishedText(config->limit_desc()));
    listItem.m_c3->SetSelectedIndex(!config->limit_desc().empty());
    // The tour is null for an announced tournament that has not been loaded, so only the red dot
    // of its activity can count then.
    listItem.m_c2->SetSelectedIndex(activities.IsHasNewActivityEventRedDot(*activity) ||
                                    (tour && Service<TournamentService>().IsTourInfoHasRewardClaim(*tour)));
    listItem.onClick.Add(this, [tourId] { OnListItemClick(tourId); });
    UpdateEventListItemCountTime(listItem, *activity);
}

void UITournamentListWindow::UpdateEventListItemCountTime(lobby::UI_Tournaments_List_item& listItem,
                                                          const ActivityInfo& activity) {
    using Phase = lobby::UI_Tournaments_List_item::Page_c1;
    // The phase also picks the countdown: announced runs to the start, open to the close, closed
    // to the end. With a start time of 1000 and a server time of 940, an announced row counts from
    // 60.
    const Phase phase = !activity.IsValid() ? Phase::announced : activity.IsActive() ? Phase::open : Phase::closed;
    const int64_t untilStart = activity.record.activity_head().start_time() - ServerNow();
    listItem.m_c1->SetSelectedPage(phase);
    listItem.m_CountDown->SetText(HotfixUtils::TimeToLocString(phase == Phase::announced ? untilStart
                                                               : phase == Phase::open    ? activity.CloseLeftTime()
                                                                                         : activity.EndLeftTime()));
}

void UITournamentListWindow::OnTimerUpdate() {
    auto& activities = Service<ActivityService>();
    for (size_t row = 0; row < mTourIds.size(); ++row) {
        // Looking the activity up by id on each tick avoids keeping pointers into the service's
        // data between ticks.
        const ActivityInfo* activity = activities.GetActivityInfo(mTourIds[row]);
        // Rebuild the list if a tournament has ended, or has begun and is not loaded yet.
        if (!activity || activity->isExpired ||
            (activity->IsValid() && !Service<TournamentService>().GetTourInfo(mTourIds[row])))
            return UpdateActivityEventsList();
        // Rows and ids share their index. After a rebuild that no longer holds for this loop,
        // which is why it returns right after calling one.
        UpdateEventListItemCountTime(
            dynamic_cast<lobby::UI_Tournaments_List_item&>(*mMain->m_TournamentList->GetChildAt(static_cast<int>(row))),
            *activity);
    }
}

void UITournamentListWindow::OnListItemClick(int tourId) {
    // The state is read at the click rather than when the row was filled, so a tournament opens as
    // soon as it has begun, even if its row has not been renewed yet.
    const ActivityInfo* activity = Service<ActivityService>().GetActivityInfo(tourId);
    if (!activity || !activity->IsValid()) Toast::ShowLocId("LOC_TOURNAMENT_UNOPEN_TIPS");
    else OpenTournament(tourId);
}

WINDOW(UITournamentListWindow, .fullScreen = true)
