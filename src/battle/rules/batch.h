// Waits for several operations, each of which may end later or within the call that starts it:
//
//     Batch batch;
//     for (ShipObject* ship : ships) ship->PlaySomething(batch.Join());
//     co_await batch.Ended();
#pragma once

#include "base/task.h"

class Batch {
public:
    // Adds an operation, which must call the returned callback when it ends.
    Callback<void()> Join() {
        if (!mState) mState = std::make_shared<State>();
        ++mState->running;
        return Unguarded([state = mState]() mutable {
            const auto ended = std::move(state);
            if (ended && --ended->running == 0) std::exchange(ended->onEnd, nullptr)();
        });
    }

    bool IsRunning() const { return mState && mState->running > 0; }

    // Call after starting the last operation. The batch may be destroyed before the operations end.
    void Then(Callback<void()> onEnd) {
        if (IsRunning()) mState->onEnd = std::move(onEnd);
        else onEnd();
    }
    auto Ended() {
        return WaitFor([this](auto done) { Then(done); });
    }

private:
    struct State {
        int running = 0;
        Callback<void()> onEnd;
    };
    std::shared_ptr<State> mState;
};
