/*
 * Scrolls a component's content by a position that runs from 0 to Range() on each axis. Calls from
 * code, the finger and the bar's grip all end in MoveTo, which tells the owner, updates the bars
 * and raises onScroll; ContentMoved alone shifts the position silently. A drag lasts from the
 * first OnTouchMoved to OnTouchReleased or CancelDrag, and only during it, or in the glide back
 * after it, may the position lie outside the range.
 */
#include "engine/ui/scroll_pane.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/ui/animations.h"
#include "engine/ui/component.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr float kGlideSeconds = 0.35f;
// Maximum speed of the content, and minimum speed to glide on when the finger is lifted, in units per second.
constexpr float kFastest = 9000, kSlowest = 150;

}  // namespace

Vector2 ScrollPane::ViewSize() const { return mOwner.Size(); }

// An axis that is switched off, or whose content fits the view, has range 0, so Clamped holds it
// at 0.
Vector2 ScrollPane::Range() const {
    const Vector2 view = ViewSize();
    return {horizontal ? std::max(0.0f, mContentSize.x - view.x) : 0,
            vertical ? std::max(0.0f, mContentSize.y - view.y) : 0};
}

Vector2 ScrollPane::Clamped(const Vector2& position) const {
    const Vector2 range = Range();
    return {std::clamp(position.x, 0.0f, range.x), std::clamp(position.y, 0.0f, range.y)};
}

float ScrollPane::Share(int axis) const {
    const float range = Range()[axis];
    return range > 0 ? std::clamp(mPosition[axis] / range, 0.0f, 1.0f) : 0;
}

void ScrollPane::SetContentSize(const Vector2& size) {
    if (size == mContentSize) return;
    mContentSize = size;
    // During a drag the position is left to the finger, whose next move clamps it anyway.
    if (!mDragged) MoveTo(Clamped(mPosition));
    // Needed even after MoveTo, which returns early if the position is unchanged, while the grip's
    // length depends on the content size.
    for (const Bar& bar : mBars) UpdateBar(bar);
}

void ScrollPane::SetPosition(const Vector2& position, bool animated) {
    StopGliding();
    if (animated) GlideTo(Clamped(position), kGlideSeconds);
    else MoveTo(Clamped(position));
}

void ScrollPane::SetShareX(float share, bool animated) { SetPosition({Range().x * share, mPosition.y}, animated); }
void ScrollPane::SetShareY(float share, bool animated) { SetPosition({mPosition.x, Range().y * share}, animated); }

void ScrollPane::ScrollToView(const Rect& place, bool animated, bool asFirst) {
    const Vector2 view = ViewSize(), start{place.x, place.y}, end = place.End();
    Vector2 position = mPosition;
    // A place from 150 to 180 in a view of 100 at position 0 gives 80, just enough to show its
    // end. A place already in view changes nothing unless asFirst is set.
    for (const int axis : {0, 1})
        if (asFirst || start[axis] < position[axis]) position[axis] = start[axis];
        else if (end[axis] > position[axis] + view[axis]) position[axis] = end[axis] - view[axis];
    SetPosition(position, animated);
}

bool ScrollPane::IsInView(const Object& child) const {
    const Vector2 view = ViewSize();
    return !Rect{mPosition.x, mPosition.y, view.x, view.y}.Intersection(child.Place()).IsEmpty();
}

void ScrollPane::MoveTo(const Vector2& position) {
    if (position == mPosition) return;
    mPosition = position;
    mOwner.OnScrolled();
    for (const Bar& bar : mBars) UpdateBar(bar);
    onScroll.Raise();
}

void ScrollPane::GlideTo(const Vector2& position, float seconds) {
    if (position == mPosition) return;
    mMovedInGlide = {0, 0};
    mGlideEnd = position;
    mGlide =
        &Animate(mPosition, position, seconds, Guard(this, [this](Vector2 place) { MoveTo(place + mMovedInGlide); }));
}

// For content that shifts under the view. All stored positions shift along, so neither a drag nor
// a running glide jumps back; mGlideEnd stays and is corrected by mMovedInGlide.
void ScrollPane::ContentMoved(const Vector2& distance) {
    mPosition += distance;
    mLastPosition += distance;
    mGrip += distance;
    mMovedInGlide += distance;
}

bool ScrollPane::IsGliding() const {
    return mGlide && glm::distance(mPosition, mGlideEnd + mMovedInGlide) > kDragDistance;
}

void ScrollPane::StopGliding() {
    if (mGlide) mGlide->Kill();
}

// --- The finger

bool ScrollPane::Takes(const EventContext& context) const {
    if (!touchable || mDragged) return false;
    const Vector2 moved = glm::abs(context.position - context.start), range = Range();
    // The axis with the larger movement must have room to scroll; otherwise the touch is left to
    // others.
    return (moved.x >= moved.y && range.x > 0) || (moved.y >= moved.x && range.y > 0);
}

void ScrollPane::OnTouchMoved(EventContext& context) {
    const Vector2 finger = mOwner.StageToLocal(context.position);
    const double now = Clock::Instance().real.Now();
    if (!mDragged) {
        StopGliding();
        mDragged = true;
        // Position plus finger stays constant in a drag: gripped at finger 300 and position 100 it
        // is 400, so finger 250 gives position 150. This first call only grips, so the content
        // does not jump.
        mGrip = finger + mPosition;
        mSpeed = {0, 0};
        mLastPosition = mPosition;
        mLastTime = now;
        return;
    }
    // Beyond the ends, the content moves by a third of the finger's distance.
    const Vector2 free = mGrip - finger, inside = Clamped(free);
    // The flags become 1 or 0, which stops an axis that is switched off from being pulled beyond
    // its end.
    const Vector2 ways{horizontal, vertical};
    MoveTo(inside + (bounces ? (free - inside) * ways / 3.0f : Vector2{0, 0}));
    // Avoids a division by zero; the distance counts in the next sample, as mLastPosition is
    // unchanged.
    if (now <= mLastTime) return;
    // Smooths the speed: from rest, two samples of 1000 give 600 and then 840.
    mSpeed = glm::mix(mSpeed, (mPosition - mLastPosition) / static_cast<float>(now - mLastTime), 0.6f);
    mLastPosition = mPosition;
    mLastTime = now;
}

void ScrollPane::OnTouchReleased(EventContext& context) {
    mDragged = false;
    const float speed = std::min(glm::length(mSpeed), kFastest);
    // A finger that stood still for over 0.1 seconds before lifting does not fling the content.
    const bool rested = Clock::Instance().real.Now() - mLastTime > 0.1;
    if (context.cancelled || rested || speed < kSlowest) mSpeed = {0, 0};
    // At speed 4500 the content glides up to 1575 units in 1 second. With no speed left, the
    // target is the nearest valid position, which brings back content pulled beyond an end.
    const Vector2 target = Clamped(mPosition + mSpeed * kGlideSeconds);
    GlideTo(target, mSpeed == Vector2{0, 0} ? kGlideSeconds : 0.5f + speed / kFastest);
}

void ScrollPane::CancelDrag() {
    if (!mDragged) return;
    mDragged = false;
    Touches::Instance().DropOwner(this);
    MoveTo(Clamped(mPosition));
}

// --- The bar

void ScrollPane::SetScrollBar(Component* bar, bool isVertical) {
    mBars.push_back({bar, isVertical ? 1 : 0});
    // A copy, because a later push_back may move the elements of mBars.
    const Bar added = mBars.back();
    UpdateBar(added);
    if (Object* grip = bar->GetChild("grip")) {
        grip->SetDraggable(true);
        grip->onDragMove.Add(this, [this, added] { OnGripMoved(added); });
    }
}

void ScrollPane::UpdateBar(const Bar& bar) {
    Object* grip = bar.component ? bar.component->GetChild("grip") : nullptr;
    if (!grip) return;
    const int axis = bar.axis;
    const float length = bar.component->Size()[axis], view = ViewSize()[axis], content = mContentSize[axis];
    bar.component->SetVisible(content > view);
    if (content <= view) return;
    Vector2 size = grip->Size(), position = grip->Position();
    // The grip covers the visible share: track 100, view 100 and content 400 give 25. It gets no
    // shorter than it is thick, nor longer than the track.
    size[axis] = std::max(length * view / content, std::min(length, size[1 - axis]));
    position[axis] = (length - size[axis]) * Share(axis);
    grip->SetSize(size);
    grip->SetPosition(position);
}

void ScrollPane::OnGripMoved(const Bar& bar) {
    const Object& grip = *bar.component->GetChild("grip");
    const float way = bar.component->Size()[bar.axis] - grip.Size()[bar.axis];
    const float share = way > 0 ? std::clamp(grip.Position()[bar.axis] / way, 0.0f, 1.0f) : 0;
    if (bar.axis == 0) SetShareX(share);
    else SetShareY(share);
    // Brings a grip dragged past the track's end back, even if the position did not change and
    // MoveTo did nothing.
    UpdateBar(bar);
}

}  // namespace ui
