#include "engine/ui/long_press.h"

#include "engine/ui/stage.h"

namespace ui {

namespace {

constexpr float kFarthest = 40;  // that the finger may go meanwhile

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
    Wait(trigger);
}

void LongPress::OnTouchMove(const EventContext& context) {
    if (context.touchId == mTouchId && !mHasFired && glm::distance(context.position, context.start) > kFarthest) Stop();
}

void LongPress::OnTouchEnd(const EventContext& context) {
    if (context.touchId != mTouchId) return;
    Stop();
    if (std::exchange(mHasFired, false)) onEnd.Raise();
}

void LongPress::Wait(float seconds) { mWaiting = Clock::Instance().real.After(seconds, Guard(this, &LongPress::Fire)); }

void LongPress::Stop() {
    if (mWaiting) Clock::Instance().real.Cancel(std::exchange(mWaiting, 0));
}

void LongPress::Fire() {
    mWaiting = 0;
    Stage& stage = Stage::Instance();
    if (!mHost || !mHost->IsOnStage() || (!mHasFired && !stage.MayClick(mTouchId)))
        return;  // it is scrolled or dragged
    stage.CancelClick(mTouchId);
    mHasFired = true;
    if (interval > 0) Wait(interval);
    onAction.Raise();
}

}  // namespace ui
