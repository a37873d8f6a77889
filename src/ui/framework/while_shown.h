// Listeners, timers and countdowns that stop automatically when their view hides. Start them in OnShow. Available in
// views and in a ViewProxy.
//
//     Listen(mService->OnUnreadMailNumUpdate, &UIMailWindow::ShowUnread);
//     Every(1000, &UIMailWindow::OnTimerUpdate);
//     CountDown(*row.m_TimeLeft, {.until = mail.expired_time(), .onOver = Guard(this, &UIMailWindow::Refresh)});
//     Watch([this] { return mEvent->IsActive(); }, &UIEventWindow::Refresh);
//
// Starting the same function again replaces its listener or timer.
#pragma once

#include <cstring>
#include <map>
#include <string>
#include <typeindex>

#include "base/event.h"
#include "framework/text/time_text.h"
#include "ui/framework/game_proxy.h"

namespace ui {
class Object;
}

struct TimeLeft {
    int64_t until = 0;  // in seconds of the server's UTC clock
    TimeToStringType format = TimeToStringType::Time4;
    std::string key = "";          // key of a text that contains the time, such as "Ends in {0}"
    Callback<void()> onOver = {};  // called once when `until` is reached
};

class WhileShown {
public:
    template <class... Args, class Function>
    void Listen(Event<Args...>& event, Function function) {
        event.Add(&*mShowing, Bound(function));
    }

    // Timers in milliseconds of real time. The first call of a repeated timer comes in the next frame.
    template <class Function>
    void After(int64_t delay, Function function) {
        StartTimer(KeyOf(function), delay, 0, Guard(&*mShowing, Bound(function)));
    }
    template <class Function>
    void Every(int interval, Function function) {
        StartTimer(KeyOf(function), 0, interval, Guard(&*mShowing, Bound(function)));
    }
    template <class Function>
    void StopTimer(Function function) {
        StopTimerOf(KeyOf(function));
    }

    // Calls `question` every second, and `function` when the result has changed.
    template <class Question, class Function>
    void Watch(Question question, Function function) {
        const auto ask = [question, last = question(), call = Bound(function)]() mutable {
            if (auto now = question(); now != std::exchange(last, now)) call();
        };
        StartTimer(KeyOf(question), 1000, 1000, Guard(&*mShowing, ask));
    }

    // Replaces the text's previous countdown, so list rows can be reused.
    void CountDown(ui::Object& text, TimeLeft time);
    void StopCountDown(const ui::Object& text) { StopTimerOf({typeid(TimeLeft), &text}); }

protected:
    void EndShowing(const Tracked& ownerOfTasks);

private:
    using Key = std::pair<std::type_index, const void*>;

    template <class Function>
    static Key KeyOf(Function function) {
        const void* address = nullptr;
        if constexpr (std::is_member_function_pointer_v<Function>) std::memcpy(&address, &function, sizeof address);
        return {typeid(Function), address};
    }

    template <class Owner, class Function>
    struct Member {
        auto operator()(auto&&... args) { return CallOn(owner, function, args...); }
        const void* Id() const { return KeyOf(function).second; }

        Owner* owner;
        Function function;
    };
    template <class Owner, class Signature>
    auto Bound(Signature Owner::*function) {
        return Member<Owner, Signature Owner::*>{static_cast<Owner*>(this), function};
    }
    template <class Lambda>
    static Lambda Bound(Lambda lambda) {
        return lambda;
    }

    void StartTimer(const Key& key, int64_t delay, int interval, Callback<void()> call);
    void StopTimerOf(const Key& key);

    std::unique_ptr<Tracked> mShowing = std::make_unique<Tracked>();  // deleting it stops all listeners and timers
    std::map<Key, int> mTimers;
};

// A proxy whose listeners and timers stop when its view hides. Start them in RegisterMessageOnShow.
class ViewProxy : public GameProxy, public WhileShown {
public:
    using GameProxy::GameProxy;
    void OnViewHide() override;
};
