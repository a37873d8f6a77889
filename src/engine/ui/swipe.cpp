/*
 * Follows one finger at a time and reports a swipe once it is at least kDragDistance from where it
 * started. Until then a touch can still become a click, and ends without any swipe event.
 */
#include "engine/ui/swipe.h"

#include "engine/ui/touches.h"

namespace ui {

Swipe::Swipe(Object& host) {
    host.onTouchBegin.Add(this, &Swipe::OnTouchBegin);
    host.onTouchMove.Add(this, &Swipe::OnTouchMove);
    host.onTouchEnd.Add(this, &Swipe::OnTouchEnd);
}

void Swipe::OnTouchBegin(EventContext& context) {
    if (mTouchId >= 0) return;  // the gesture already follows another finger
    context.CaptureTouch();
    mTouchId = context.touchId;
    mPosition = context.position;
    mHasBegun = false;
}

void Swipe::OnTouchMove(const EventContext& context) {
    if (context.touchId != mTouchId) return;
    if (!mHasBegun) {
        if (glm::distance(context.position, context.start) < kDragDistance) return;
        mHasBegun = true;
        Touches::Instance().CancelClick(mTouchId);
        // Listeners of onBegin see no movement yet.
        mDelta = {0, 0};
        onBegin.Raise();
    }
    // mPosition has not changed since the touch began, so the first delta includes the distance
    // covered before the swipe was recognised.
    mDelta = context.position - mPosition;
    mPosition = context.position;
    onMove.Raise();
}

void Swipe::OnTouchEnd(const EventContext& context) {
    if (context.touchId != mTouchId) return;
    mTouchId = -1;
    if (std::exchange(mHasBegun, false)) onEnd.Raise();
}

}  // namespace ui
