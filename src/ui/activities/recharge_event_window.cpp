/*
 * Shows the current recharge event with its rewards and a countdown, and claims rewards from the
 * server. Refresh is the centre: it fetches the event and its type from the service, then the
 * config, and redraws the window from them. The rows, the timer and the claims read what Refresh
 * stored, so a change in the event has to pass through it. The same code serves two kinds of
 * event: daily ones count days on which the player paid, the others compare the total paid with
 * each reward's amount.
 */
#include "ui/activities/recharge_event_window.h"

#include <algorithm>

#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/list.h"
#include "engine/ui/progress_bar.h"
#include "framework/time_manager.h"
#include "items/activity_goods.h"
#include "protocol/activity/activity_points.pb.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "ui/activities/event_times.h"
#include "ui/common/ask_server.h"
#include "ui/common/items/fill_items.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/show_progress.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_RechargeEvent_Item.h"
#include "ui/lobby/UI_RechargeEvent_Main.h"
#include "ui/shop/shopping_center_window.h"

namespace {

using GradeRow = lobby::UI_RechargeEvent_Item;

struct GradeState {
    bool isReached, isClaimed;
};

// Daily events identify a reward by its index, the others by its amount, both for reaching and for
// claiming it. With can_take_award_days() at 3, the indices 0, 1 and 2 are reached. With a total
// of 600, the rewards for 100 and 500 are reached and the one for 1000 is not.
GradeState StateOf(const ActivityInfo& event, protocol::ActivityType type, uint32_t index, uint32_t amount) {
    if (ActivityService::IsDailyRecharge(type)) {
        const auto& days = event.Body().daily_persist_recharge_detail();
        return {index<days.can_take_award_days(), std::ranges::count(days.taked_award_day(), index)> 0};
    }
    const auto& sum = event.Body().persist_recharge_detail();
    // Without the check for the detail, a reward for an amount of 0 would count as reached before
    // the event has any data.
    return {event.Body().has_persist_recharge_detail() && sum.total_value() >= amount,
            std::ranges::count(sum.taked_rewards_value(), amount) > 0};
}

// Returns the index of the reward to show.
int CurrentGrade(const ActivityInfo& event, protocol::ActivityType type, int lastReached, int count) {
    // This is normally the reward after the last one reached. A daily event stays on the last one
    // reached until the next day, since the player can't reach another today: with index 2 reached
    // today the result is 2, and tomorrow it is 3. If nothing is reached, the result is 0.
    const int before = std::min(lastReached, count - 2);
    if (!ActivityService::IsDailyRecharge(type) || !event.Body().has_daily_persist_recharge_detail() || before < 0)
        return before + 1;
    const uint32_t reached = event.Body().daily_persist_recharge_detail().last_reach_time();
    return reached != 0 && !TimeManager::IsInSameDay(reached, ServerNow()) ? before + 1 : before;
}

// Returns whether a temporary bundle has anything left to buy or claim.
bool HasLimitedBundle() {
    // An activity counts only if the shop configs contain a limited-time bundle with its id that
    // isn't a special pack. Activities without such a config are skipped.
    const auto bundles = ActivityService::GetRechargeShopActivityConfigList();
    return std::ranges::any_of(Service<ActivityService>().GetRechargeShopActivityInfos(), [&](const auto* activity) {
        const auto bundle = std::ranges::find_if(bundles, [&](const auto& config) {
            return config->shop_type() == protocol::RstLimitTimeScale && config->if_specialpack() != 1 &&
                   std::cmp_equal(config->activity_id(), activity->Id());
        });
        return bundle != bundles.end() && !Service<RechargeService>().IsRechargeBundleShopRewardAllClaim(**bundle);
    });
}

}  // namespace

void UIAccumulatedRechargeEventWindow::Init() {
    UIWindow::Init();
    HideOnClick({mMain->m_Bg, mMain->m_Button_Close});
}

void UIAccumulatedRechargeEventWindow::OnShow() {
    UIWindow::OnShow();
    Refresh();
    // Asks the service afresh instead of reading mActivityInfo, which changes only in Refresh.
    const auto phase = [] {
        return PhaseOf(Service<ActivityService>().GetCurAccumulatedRechargeActivityInfo().activity);
    };
    Watch(phase, [this] {
        Refresh();
        // Refresh has just set mActivityInfo to null if no event is current, so this check must
        // come after it.
        if (!mActivityInfo) Hide();
    });
}

void UIAccumulatedRechargeEventWindow::Refresh() {
    auto& activities = Service<ActivityService>();
    const auto [event, type] = activities.GetCurAccumulatedRechargeActivityInfo();
    mActivityInfo = event;
    mActivityType = type;
    // Cleared before the early returns, so that the config of an earlier event isn't combined with
    // the new one. OnTimerUpdate and Claim do nothing while it is null.
    mAccumulatedRechargeActivityInfoConfig = nullptr;
    if (!event) return;
    if (event->IsValid()) activities.ReadActivityEventRedDotSerialization(event->Id());
    activities.OnReloadAccumulatedRecharge.Raise();
    mAccumulatedRechargeActivityInfoConfig = activities.GetAccumulatedRechargeActivityInfoConfig(event->Id(), type);
    if (!mAccumulatedRechargeActivityInfoConfig) return;

    const auto& config = *mAccumulatedRechargeActivityInfoConfig;
    const auto& head = event->record.activity_head();
    mMain->m_Picture->SetUrl(config.bg());
    mMain->m_title->SetText(config.icon_name());
    mMain->m_Desc->SetText(config.desc());
    mMain->m_EventTime->SetText(Loc("LOC_RECHARGE_EVENT_TIME", HotfixUtils::ServerDateText(head.start_time()),
                                    HotfixUtils::ServerDateText(head.close_time())));
    // Page 0 is for an event that is only announced, 1 for an active one and 2 for one that has
    // closed.
    mMain->m_c1->SetSelectedIndex(!event->IsValid() ? 0 : event->IsActive() ? 1 : 2);
    mMain->m_c2->SetSelectedIndex(!ActivityService::IsDailyRecharge(type));
    ShowGrades();
    ShowPoints();
    Every(1000, &UIAccumulatedRechargeEventWindow::OnTimerUpdate);
}

void UIAccumulatedRechargeEventWindow::ShowGrades() {
    const auto& grades = mAccumulatedRechargeActivityInfoConfig->grade_data();
    // -1 means that no reward is reached yet, which makes the first one current.
    int lastReached = -1;
    std::vector<int> indices;
    for (int i = 0; i < grades.size(); ++i) {
        indices.push_back(i);
        if (StateOf(*mActivityInfo, mActivityType, i, grades[i].recharge_amount()).isReached) lastReached = i;
    }
    // No row is current, which -1 expresses, when the event isn't active or the last reward is
    // reached. For example, with rewards for 100, 500 and 1000 and a total of 600, lastReached is
    // 1 and the row with index 2 is current.
    const bool hasCurrent = mActivityInfo->IsActive() && lastReached < grades.size() - 1;
    const int current = hasCurrent ? CurrentGrade(*mActivityInfo, mActivityType, lastReached, grades.size()) : -1;
    mMain->m_list->Fill<GradeRow>(
        indices, Guard(this, [this, current](GradeRow& row, const int& index) { FillGrade(row, index, current); }));
}

void UIAccumulatedRechargeEventWindow::FillGrade(GradeRow& row, int index, int current) {
    using State = GradeRow::Page_c1;
    const Grade& grade = mAccumulatedRechargeActivityInfoConfig->grade_data(index);
    const GradeState state = StateOf(*mActivityInfo, mActivityType, index, grade.recharge_amount());
    row.m_Amount->SetText(LongAmount(grade.recharge_amount()));
    FillItems(*row.m_Rewards, GoodsRewards(grade.reward_item(), grade.temp_bag_reward_item()));
    // The order of the cases matters: a reached reward keeps its claim state after the event
    // closes, and only the unreached ones turn from open to closed.
    row.m_c1->SetSelectedPage(!mActivityInfo->IsValid()   ? State::announced
                              : state.isReached           ? (state.isClaimed ? State::claimed : State::reached)
                              : mActivityInfo->IsActive() ? State::open
                                                          : State::closed);
    row.m_c2->SetSelectedIndex(index == current);
    row.m_c3->SetSelectedIndex(!ActivityService::IsDailyRecharge(mActivityType));
    row.m_Button_Go->onClick.Add(this, &UIAccumulatedRechargeEventWindow::GoToShop);
    row.m_Button_Claim->onClick.Add(this, [this, index] { Claim(index); });
}

void UIAccumulatedRechargeEventWindow::ShowPoints() {
    const auto points = Service<ActivityService>().GetAccumulatedRechargeActivityPoint();
    // Limits the amount to the end of the bar. The bar starts at the previous step, not at 0: with
    // steps at 500 and 1000, an amount of 700 fills 200 of 500, and 1200 fills all 500.
    const int current = std::min(points.current, points.next);
    mMain->m_Start->SetText(LongAmount(points.previous));
    mMain->m_Current->SetText(LongAmount(current));
    mMain->m_End->SetText(LongAmount(points.next));
    ShowProgress(*mMain->m_ProgressBar, current - points.previous, points.next - points.previous);
}

void UIAccumulatedRechargeEventWindow::OnTimerUpdate() {
    if (!mActivityInfo || !mAccumulatedRechargeActivityInfoConfig) return;
    const auto& head = mActivityInfo->record.activity_head();
    const int64_t now = ServerNow();
    // Until the notice time has passed, an event that hasn't started gets no countdown.
    if (!mActivityInfo->IsValid() && now <= mAccumulatedRechargeActivityInfoConfig->notice_time()) return;
    // Counts down to the start, then to the close, and after that to the end of the event.
    const int64_t left = !mActivityInfo->IsValid()   ? head.start_time() - now
                         : mActivityInfo->IsActive() ? mActivityInfo->CloseLeftTime()
                                                     : mActivityInfo->EndLeftTime();
    mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(left));
}

void UIAccumulatedRechargeEventWindow::GoToShop() {
    // Opens the tab for limited-time bundles only if one still has something to offer.
    const auto tab = HasLimitedBundle() ? protocol::RstLimitTimeScale : protocol::RstDailyProgression;
    Hide();
    UIWindowManager::Instance().ShowWindow<UIShoppingCenterWindow>(
        Unguarded([tab](UIShoppingCenterWindow* shop) { shop->ShowTab(tab, 0); }));
}

Task<> UIAccumulatedRechargeEventWindow::Claim(int index) {
    if (!mActivityInfo || !mAccumulatedRechargeActivityInfoConfig) co_return;
    // A copy, because a Refresh during the wait for the server can replace the config that holds
    // the grade.
    const Grade grade = mAccumulatedRechargeActivityInfoConfig->grade_data(index);
    if (co_await AskForGrade(index))
        UIClaimItemsWindow::Show(GoodsRewards(grade.reward_item(), grade.temp_bag_reward_item()));
    // Runs after a failed request too, so that the rows show the state the service has now.
    Refresh();
}

// Sends the same key by which StateOf looks up claimed rewards: the index for daily events, the
// amount for the others. Returns false if the server gives no valid answer.
Task<bool> UIAccumulatedRechargeEventWindow::AskForGrade(int index) {
    auto& activities = Service<ActivityService>();
    const uint32_t id = mActivityInfo->Id();
    if (ActivityService::IsDailyRecharge(mActivityType))
        co_return (co_await AskServer(activities.SendTakeDailyPersistRechargeActivityAwardReqMsg(id, index)))
            .has_value();
    const uint32_t amount = mAccumulatedRechargeActivityInfoConfig->grade_data(index).recharge_amount();
    co_return (co_await AskServer(activities.SendTakePersistRechargeActivityAwardReqMsg(id, amount))).has_value();
}

WINDOW(UIAccumulatedRechargeEventWindow, .layer = UILayerOrder::POP, .blurred = true)
