/*
 * Runs a view's timers and countdowns and ends them when it hides. mTimers holds one timer for
 * each key, so starting another under the same key clears the first. Callbacks are tied to
 * mShowing, which EndShowing replaces to cut off listeners and timers together.
 */
#include "ui/framework/while_shown.h"

#include <algorithm>

#include "base/task.h"
#include "config/loc.h"
#include "config/localized_units.h"
#include "engine/ui/object.h"
#include "framework/time_manager.h"

namespace {

// Returns false if the time is over.
bool ShowTimeLeft(ui::Object& text, const TimeLeft& time) {
    const int64_t left = std::max<int64_t>(0, time.until - ServerNow());
    const std::string words = HotfixUtils::TimeToLocString(left, time.format);
    text.SetText(time.key.empty() ? words : Loc(time.key, words));
    return left > 0;
}

}  // namespace

void WhileShown::StartTimer(const Key& key, int64_t delay, int interval, Callback<void()> call) {
    StopTimerOf(key);
    TimeManager& timers = TimeManager::Instance();
    mTimers[key] =
        interval > 0 ? timers.DoLoop(delay, interval, std::move(call)) : timers.DoOnce(delay, std::move(call));
}

void WhileShown::StopTimerOf(const Key& key) {
    if (const auto timer = mTimers.extract(key)) TimeManager::Instance().ClearTimer(timer.mapped());
}

void WhileShown::CountDown(ui::Object& text, TimeLeft time) {
    const Key key(typeid(TimeLeft), &text);
    // Shows the time at once, since the first tick comes a second later. If `until` has already
    // passed, onOver still waits for that tick.
    ShowTimeLeft(text, time);
    StartTimer(key, 1000, 1000, Guard(&*mShowing, [this, key, time, text = Ref<ui::Object>(&text)] {
                   if (text && ShowTimeLeft(*text, time)) return;
                   // Stops before calling onOver, which may start a new countdown on the same text
                   // and key; stopping afterwards would end that one.
                   StopTimerOf(key);
                   if (text) time.onOver();
               }));
}

void WhileShown::EndShowing(const Tracked& ownerOfTasks) {
    mShowing = std::make_unique<Tracked>();
    for (const auto& [key, timer] : std::exchange(mTimers, {})) TimeManager::Instance().ClearTimer(timer);
    Tasks::Instance().StopAllOf(ownerOfTasks);
}

void ViewProxy::OnViewHide() {
    GameProxy::OnViewHide();
    EndShowing(*this);
}
