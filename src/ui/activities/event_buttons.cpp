/*
 * Drives two lobby buttons that count down to the next change of an event and open a window when
 * clicked. Refresh works out the whole state of a button; it runs on showing, after the service
 * reloads its data, and when a watched phase changes. It also stores the event that OnTimerUpdate
 * reads, so the timer only has to rewrite the text.
 */
#include "ui/activities/event_buttons.h"

#include <algorithm>

#include "config/localized_units.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "services/service_manager.h"
#include "ui/activities/event_times.h"
#include "ui/activities/event_ways.h"
#include "ui/activities/recharge_event_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Button_Events.h"
#include "ui/lobby/UI_Button_RechargeEvent.h"

// --- Events

UIActivityEventsButtonView::UIActivityEventsButtonView() = default;

void UIActivityEventsButtonView::Init() {
    mMain->onClick.Add(this, [] { OpenEvents(); });
}

void UIActivityEventsButtonView::OnShow() {
    Listen(Service<ActivityService>().OnReloadActivityDataAckMsgRsp, &UIActivityEventsButtonView::Refresh);
    const auto phases = [] {
        // PhaseOf returns auto, so decltype is used to name its tuple; the call with nullptr is
        // never executed. Each tuple holds the event's pointer, so an added, removed or replaced
        // event changes the vector too.
        std::vector<decltype(PhaseOf(nullptr))> all;
        for (const ActivityInfo* event : Service<ActivityService>().GetEventsActivityInfos())
            all.push_back(PhaseOf(event));
        return all;
    };
    Watch(phases, &UIActivityEventsButtonView::Refresh);
    Refresh();
    Every(1000, &UIActivityEventsButtonView::OnTimerUpdate);
}

void UIActivityEventsButtonView::Refresh() {
    auto& activities = Service<ActivityService>();
    auto events = activities.GetEventsActivityInfos();
    if (events.empty()) return SetVisible(false);
    // Sorting by time left makes the first valid event the one that ends soonest. With 20, 50 and
    // 90 seconds left, and the first of them not yet begun, the event with 50 is chosen.
    std::ranges::sort(events, {}, [](const ActivityInfo* event) { return TimeLeftOf(*event); });
    const auto next = std::ranges::find_if(events, &ActivityInfo::IsValid);
    // When this is null, OnTimerUpdate leaves the countdown text alone.
    mWillEndActivityInfo = next == events.end() ? nullptr : *next;
    mMain->m_c1->SetSelectedIndex(next != events.end());
    mMain->m_c2->SetSelectedIndex(activities.IsHasNewActivityEventsRedDot() ||
                                  activities.IsHasActivityEventsRewardReceive());
}

void UIActivityEventsButtonView::OnTimerUpdate() {
    if (mWillEndActivityInfo)
        mMain->m_CountDown->SetText(HotfixUtils::TimeToLocString(TimeLeftOf(*mWillEndActivityInfo)));
}

// --- Rewards for spending money

UIAccumulatedRechargeEventButtonView::UIAccumulatedRechargeEventButtonView() = default;

void UIAccumulatedRechargeEventButtonView::Init() {
    mMain->onClick.Add(this, [] { UIWindowManager::Instance().ShowWindow<UIAccumulatedRechargeEventWindow>(); });
}

void UIAccumulatedRechargeEventButtonView::OnShow() {
    Listen(Service<ActivityService>().OnReloadAccumulatedRecharge, &UIAccumulatedRechargeEventButtonView::Refresh);
    Watch([] { return PhaseOf(Service<ActivityService>().GetCurAccumulatedRechargeActivityInfo().activity); },
          &UIAccumulatedRechargeEventButtonView::Refresh);
    Refresh();
}

void UIAccumulatedRechargeEventButtonView::Refresh() {
    auto& activities = Service<ActivityService>();
    const auto [event, type] = activities.GetCurAccumulatedRechargeActivityInfo();
    mActivityInfo = event;
    // Without an event there is no config either, so the single null check below covers both
    // cases. After it, event can be used without a check of its own.
    mAccumulatedRechargeActivityInfoConfig =
        event ? activities.GetAccumulatedRechargeActivityInfoConfig(event->Id(), type) : nullptr;
    if (!mAccumulatedRechargeActivityInfoConfig) return SetVisible(false);
    mMain->m_Name->SetText(mAccumulatedRechargeActivityInfoConfig->icon_name());
    // IsValid comes first, so an event that has not begun selects 0 without being asked for its
    // rewards.
    mMain->m_c2->SetSelectedIndex(event->IsValid() &&
                                  (activities.IsHasNewActivityEventRedDot(*event) ||
                                   ActivityService::IsHasAccumulatedRechargeActivityReward(*event, type)));
    Every(1000, &UIAccumulatedRechargeEventButtonView::OnTimerUpdate);
}

void UIAccumulatedRechargeEventButtonView::OnTimerUpdate() {
    if (!mActivityInfo) return;
    // A valid event shows its time left. Before the start, the text counts down to the start, but
    // only once notice_time has passed: with notice at 1000, start at 5000 and a server time of
    // 2000 it shows 3000, while at 900 it is not touched.
    if (mActivityInfo->IsValid()) mMain->m_Time->SetText(HotfixUtils::TimeToLocString(TimeLeftOf(*mActivityInfo)));
    else if (ServerNow() > mAccumulatedRechargeActivityInfoConfig->notice_time())
        mMain->m_Time->SetText(
            HotfixUtils::TimeToLocString(mActivityInfo->record.activity_head().start_time() - ServerNow()));
}
