// Listeners, timers and countdowns that stop automatically when their view hides, as do all its tasks. So OnShow starts
// them, and OnHide has nothing to undo. Available in views and in a ViewProxy.
//
//     Listen(mService->OnUnreadMailNumUpdate, &UIMailWindow::ShowUnread);
//     Every(1000, &UIMailWindow::OnTimerUpdate);
//     CountDown(*row.m_TimeLeft, {.until = mail.expired_time(), .onOver = Guard(this, &UIMailWindow::Refresh)});
//     Watch([this] { return mEvent->IsActive(); }, &UIEventWindow::Refresh);
//
// A function is a member function or a lambda. As with events, starting the same function again replaces it.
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
    std::string key = "";          // text around the time: "Ends in {0}"
    Callback<void()> onOver = {};  // called once; after a second if the time is already over at the start
};

class WhileShown {
public:
    template <class... Args, class Function>
    void Listen(Event<Args...>& event, Function function) {
        event.Add(&*mShowing, Bound(function));
    }

    // Intervals are in milliseconds of real time. Every calls first in the next frame.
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

    // For states that change with time: evaluates the question every second, and calls the function if the result has
    // changed.
    template <class Question, class Function>
    void Watch(Question question, Function function) {
        const auto ask = [question, last = question(), call = Bound(function)]() mutable {
            if (auto now = question(); now != std::exchange(last, now)) call();
        };
        StartTimer(KeyOf(question), 1000, 1000, Guard(&*mShowing, ask));
    }

    // Replaces the text's previous countdown, because list rows are reused.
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

    std::unique_ptr<Tracked> mShowing = std::make_unique<Tracked>();  // receiver of all listeners and timers
    std::map<Key, int> mTimers;
};

// A proxy that listens in RegisterMessageOnShow, and needs no UnregisterMessageOnHide.
class ViewProxy : public GameProxy, public WhileShown {
public:
    using GameProxy::GameProxy;
    void OnViewHide() override;
};
