// Detects a finger that moves across an object. No click follows.
#pragma once

#include "engine/ui/object.h"

namespace ui {

class Swipe : public Tracked {
public:
    explicit Swipe(Object& host);

    const Vector2& Position() const { return mPosition; }  // of the finger on the stage
    const Vector2& Delta() const { return mDelta; }        // movement since the last event
    Event<> onBegin, onMove, onEnd;

private:
    void OnTouchBegin(EventContext& context);
    void OnTouchMove(const EventContext& context);
    void OnTouchEnd(const EventContext& context);

    Vector2 mPosition{0, 0}, mDelta{0, 0};
    int mTouchId = -1;
    bool mHasBegun = false;
};

}  // namespace ui
