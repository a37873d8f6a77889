/*
 * Queues the tournament pop-ups of the lobby and implements their three windows. Start pop-ups
 * come from the service's OnBeginsToday event, the two end pop-ups from callers of
 * QueueTournamentPopUp. The tour travels as the queue entry's data and reaches the window through
 * SetData, which fills the layout. A ranking button stops the queue, opens the matching ranking
 * window with the same tour and hides the pop-up.
 */
#include "ui/tournaments/tournament_pop_ups.h"

#include "config/loc.h"
#include "config/localized_units.h"
#include "items/activity_goods.h"
#include "items/common_item_data.h"
#include "rules/tournament_groups.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/service_manager.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/widgets/rank_num.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Tournament_EndPopUp.h"
#include "ui/lobby/UI_TournamentsStartFrame_Main.h"
#include "ui/lobby/UI_Tournaments_GlobalRankEnd_Main.h"
#include "ui/lobby/UI_Tournaments_GroupEnd_Main.h"
#include "ui/pop_window/notification_pop_window_manager.h"
#include "ui/tournaments/global_rank_window.h"
#include "ui/tournaments/tournament_info_window.h"

namespace {

// Keeps the ids of different kinds apart, provided that tour ids are not negative and stay below
// this number. Tour 42 gets id 42 for Start, 1000042 for GroupEnd and 2000042 for GlobalRankEnd,
// so changing the order of TournamentPopUp changes the ids.
constexpr int kIdsOfKind = 1'000'000;

std::string UrlOf(TournamentPopUp kind) {
    const auto& windows = UIWindowManager::Instance();
    switch (kind) {
        case TournamentPopUp::Start: return windows.GetUrl<UITournamentsStartPopWindow>();
        case TournamentPopUp::GroupEnd: return windows.GetUrl<UITournamentGroupEndPopWindow>();
        // Covers GlobalRankEnd. A new kind needs its own case, or it would open this window.
        default: return windows.GetUrl<UITournamentsGlobalRankEndPopWindow>();
    }
}

// Opens the tournament's window. The remaining pop-ups wait until the player returns to the lobby.
template <class Window>
void LeaveFor(const TournamentService::Tour& tour) {
    NotificationPopWindowManager::Instance().Stop();
    UIWindowManager::Instance().NavToShowWindow<Window>(tour);
}

// Both end pop-ups embed the same result component and differ in title and rank. The tour's
// ActivityInfoConfig must not be null here; QueueEndPopUps checks that before it queues one.
void ShowEnd(const lobby::UI_Tournament_EndPopUp& popUp, const char* titleKey, const TourInfo& tour, int rank) {
    popUp.m_title->SetText(Loc(titleKey, FindPublishedText(tour.ActivityInfoConfig->name())));
    popUp.m_TournamentEndRankNum->SetRank(rank);
}

}  // namespace

void QueueTournamentPopUp(const TournamentService::Tour& tour, TournamentPopUp kind) {
    constexpr auto kOrder = NotiPopWindowOrderType::Tournament;
    auto& queue = NotificationPopWindowManager::Instance();
    const int id = tour->TourId + static_cast<int>(kind) * kIdsOfKind;
    // The first test catches a pop-up that is still queued, the second one that was already shown
    // today. Callers can therefore repeat the call at every refresh.
    if (queue.IsExistPopWindowInfo(id) || queue.IsEveryDayPopAlreadyShow(kOrder, id)) return;
    queue.Add({.OrderType = kOrder,
               .SubOrder = tour->TourId,
               .Id = id,
               .ShowTimesType = NotiPopWindowShowTimesType::EveryDayLogin,
               .Url = UrlOf(kind),
               .Data = tour},
              true);
}

GATHERED(ServiceManager&) {
    auto& tournaments = Service<TournamentService>();
    // The subscription is tied to the service and not to a window, so Start pop-ups are queued
    // while none of these windows is open.
    tournaments.OnBeginsToday.Add(
        &tournaments, [](const TournamentService::Tour& tour) { QueueTournamentPopUp(tour, TournamentPopUp::Start); });
}

// --- A tournament has begun

void UITournamentsStartPopWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Button_Close});
    mMain->m_Button_Group->onClick.Add(this, &UITournamentsStartPopWindow::OnGroupButtonClick);
    mMain->m_Button_GlobalRank->onClick.Add(this, &UITournamentsStartPopWindow::OnGlobalRankButtonClick);
}

void UITournamentsStartPopWindow::OnShow() {
    UIWindow::OnShow();
    Every(1000, &UITournamentsStartPopWindow::OnTimerUpdate);
}

void UITournamentsStartPopWindow::SetData(std::any tour) {
    // The cast throws std::bad_any_cast unless the data holds exactly this type, so whoever queues
    // the window has to pass a TournamentService::Tour.
    mTourInfo = std::any_cast<TournamentService::Tour>(tour);
    const auto& config = *mTourInfo->ActivityInfoConfig;
    mMain->m_TournamentName->SetText(FindPublishedText(config.name()));
    mMain->m_TournamentDesc->SetText(FindPublishedText(config.desc()));
    mMain->m_c2->SetSelectedIndex(mTourInfo->IsRookie());
    // Shows the time left at once instead of at the first tick. It also hides the window straight
    // away if the tournament has closed in the meantime.
    OnTimerUpdate();

    // One list takes the rewards for rank 1, the other the rewards of all point stages joined
    // together. Without a group both stay empty and are still passed to FillItems.
    CommonItemList first, points;
    if (const auto* group = mTourInfo->Group()) {
        if (const auto* winner = GetRankRewardRaw(*group, 1)) first = GoodsRewards(winner->rewards());
        for (const auto& row : group->points_rewards()) {
            const CommonItemList rewards = GoodsRewards(row.rewards(), row.rewards_in_temp_bag());
            points.insert(points.end(), rewards.begin(), rewards.end());
        }
        // Several stages may give the same item, so duplicates are dealt with after the loop, when
        // the list is complete.
        CommonItemData::DistinctCommonItemList(points);
    }
    FillItems(*mMain->m_FirstReward, first, ItemStyleType::FirstPay);
    FillItems(*mMain->m_PointReward, points);
}

void UITournamentsStartPopWindow::OnTimerUpdate() {
    // Both the tour and its activity can be null; the countdown is then left as it is.
    const ActivityInfo* activity = mTourInfo ? static_cast<ActivityInfo*>(mTourInfo->ActivityInfo) : nullptr;
    if (!activity) return;
    // The pop-up invites the player to a running tournament, so it closes itself once no time is
    // left.
    if (activity->CloseLeftTime() <= 0) return Hide();
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(activity->CloseLeftTime()));
}

void UITournamentsStartPopWindow::OnGroupButtonClick() {
    // LeaveFor stops the queue before Hide closes this pop-up. In the reverse order the window
    // would close while the queue is still running.
    LeaveFor<UITournamentInfoMainWindow>(mTourInfo);
    Hide();
}

void UITournamentsStartPopWindow::OnGlobalRankButtonClick() {
    LeaveFor<UITournamentGlobalRankMainWindow>(mTourInfo);
    Hide();
}

WINDOW(UITournamentsStartPopWindow, .layer = UILayerOrder::POP, .blurred = true)

// --- A ranking has closed

void UITournamentGroupEndPopWindow::Init() {
    UIWindow::Init();
    // A click anywhere in the window hides it, including one that bubbles up from a child.
    HideOnClick({mComponent});
    mMain->m_Result->m_Button_ViewRank->onClick.Add(this, &UITournamentGroupEndPopWindow::OnGoToGroupRank);
}

void UITournamentGroupEndPopWindow::SetData(std::any tour) {
    mTourInfo = std::any_cast<TournamentService::Tour>(tour);
    ShowEnd(*mMain->m_Result, "LOC_TOURNAMENT_GROUP_END_TITLE", *mTourInfo, mTourInfo->PlayerGroupRank);
}

void UITournamentGroupEndPopWindow::OnGoToGroupRank(ui::EventContext& context) {
    // Without this the click would also reach the window's own handler, which hides it on any
    // click.
    context.StopPropagation();
    LeaveFor<UITournamentInfoMainWindow>(mTourInfo);
    Hide();
}

WINDOW(UITournamentGroupEndPopWindow, .layer = UILayerOrder::POP, .blurred = true)

void UITournamentsGlobalRankEndPopWindow::Init() {
    UIWindow::Init();
    // As in the group's pop-up, the whole window reacts to clicks, so OnGoToGlobalRank has to stop
    // its click from bubbling.
    HideOnClick({mComponent});
    mMain->m_Result->m_Button_ViewRank->onClick.Add(this, &UITournamentsGlobalRankEndPopWindow::OnGoToGlobalRank);
}

void UITournamentsGlobalRankEndPopWindow::SetData(std::any tour) {
    mTourInfo = std::any_cast<TournamentService::Tour>(tour);
    // The rank here is the player's place in the global ranking, where the group's pop-up takes
    // PlayerGroupRank.
    ShowEnd(*mMain->m_Result, "LOC_TOURNAMENT_GLOBAL_END_TITLE", *mTourInfo, mTourInfo->PlayerTopRank);
}

void UITournamentsGlobalRankEndPopWindow::OnGoToGlobalRank(ui::EventContext& context) {
    context.StopPropagation();
    LeaveFor<UITournamentGlobalRankMainWindow>(mTourInfo);
    Hide();
}

WINDOW(UITournamentsGlobalRankEndPopWindow, .layer = UILayerOrder::POP, .blurred = true)
