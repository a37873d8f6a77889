/*
 * Turns the touches of two fingers on a host object into a scale. The second finger fixes the
 * initial distance and raises onBegin, moves of either finger raise onMove, and lifting one raises
 * onEnd. The remaining finger stays listed, so another one starts a new pinch at scale 1.
 */
#include "engine/ui/pinch.h"

#include <algorithm>

namespace ui {

Pinch::Pinch(Object& host) {
    host.onTouchBegin.Add(this, &Pinch::OnTouchBegin);
    host.onTouchMove.Add(this, &Pinch::OnTouchMove);
    host.onTouchEnd.Add(this, &Pinch::OnTouchEnd);
}

void Pinch::OnTouchBegin(EventContext& context) {
    if (mFingers.size() == 2) return;
    context.CaptureTouch();
    mFingers.push_back({context.touchId, context.position});
    if (mFingers.size() < 2) return;
    // At least 1, because OnTouchMove divides by it.
    mFirstDistance = std::max(1.0f, Distance());
    mScale = 1;
    delta = 0;
    onBegin.Raise();
}

void Pinch::OnTouchMove(const EventContext& context) {
    const auto finger = std::ranges::find(mFingers, context.touchId, &Finger::touchId);
    if (finger == mFingers.end()) return;
    finger->position = context.position;
    if (mFingers.size() < 2) return;
    const float scale = Distance() / mFirstDistance;
    // From 100 to 150 units the scale is 1.5 and delta 0.5; at 160, 1.6 and 0.1.
    delta = scale - mScale;
    mScale = scale;
    onMove.Raise();
}

void Pinch::OnTouchEnd(const EventContext& context) {
    // Read before the erasure, so that lifting a lone finger raises no onEnd.
    const bool pinched = mFingers.size() == 2;
    if (std::erase_if(mFingers, [&](const Finger& finger) { return finger.touchId == context.touchId; }) && pinched)
        onEnd.Raise();
}

}  // namespace ui
