// Detects a finger that stays on an object. No click follows.
#pragma once

#include "engine/ui/object.h"

namespace ui {

class LongPress : public Tracked {
public:
    explicit LongPress(Object& host);

    float trigger = 1;             // seconds until onAction is raised for the first time
    float interval = 0;            // seconds until onAction is raised again; 0: only once
    Callback<bool()> hasNoAction;  // if it returns true, a long press is treated as a tap
    Event<> onAction;
    Event<> onEnd;  // raised when the touch ends after onAction

private:
    void OnTouchBegin(EventContext& context);
    void OnTouchMove(const EventContext& context);
    void OnTouchEnd(const EventContext& context);
    void Wait(float seconds);
    void Fire();
    void Stop();

    Ref<Object> mHost;
    int mTouchId = 0;
    int64_t mWaiting = 0;
    bool mHasFired = false;
};

}  // namespace ui
