#include "engine/ui/long_press.h"

#include "engine/frame.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr int64_t kFromEndOfFrame = -1;

}  // namespace

LongPress::LongPress(Object& host) : mHost(&host) {
    host.onTouchBegin.Add(this, &LongPress::OnTouchBegin);
    host.onTouchMove.Add(this, &LongPress::OnTouchMove);
    host.onTouchEnd.Add(this, &LongPress::OnTouchEnd);
}

void LongPress::OnTouchBegin(EventContext& context) {
    context.CaptureTouch();
    Stop();
    mTouchId = context.touchId;
    mHasFired = false;
    // Start the timer after this frame, because a slow frame would otherwise turn a tap into a long press.
    mWaiting = kFromEndOfFrame;
    Frame::Instance().ends.After(1, Guard(this, [this] {
                                     if (mWaiting == kFromEndOfFrame) Wait(trigger);
                                 }));
}

void LongPress::OnTouchMove(const EventContext& context) {
    if (context.touchId == mTouchId && !mHasFired && glm::distance(context.position, context.start) > kHoldDistance)
        Stop();
}

void LongPress::OnTouchEnd(const EventContext& context) {
    if (context.touchId != mTouchId) return;
    Stop();
    if (std::exchange(mHasFired, false)) onEnd.Raise();
}

void LongPress::Wait(float seconds) { mWaiting = Clock::Instance().real.After(seconds, Guard(this, &LongPress::Fire)); }

void LongPress::Stop() {
    const int64_t waiting = std::exchange(mWaiting, 0);
    if (waiting > 0) Clock::Instance().real.Cancel(waiting);
}

void LongPress::Fire() {
    mWaiting = 0;
    Touches& touches = Touches::Instance();
    // Does nothing if the object is gone, or the finger has scrolled or dragged.
    if (!mHost || !mHost->IsOnStage() || (!mHasFired && !touches.MayClick(mTouchId))) return;
    if (!mHasFired && hasNoAction()) return;
    touches.CancelClick(mTouchId);
    mHasFired = true;
    if (interval > 0) Wait(interval);
    onAction.Raise();
}

}  // namespace ui
