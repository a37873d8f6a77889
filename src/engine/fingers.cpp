/*
 * Passes each touch to the UI, then records it as a Finger unless fingers are disabled. Down, Move
 * and Up change the list as input arrives, while BeginFrame raises the moves once per frame and
 * EndFrame drops lifted fingers and stores the positions for the next comparison. The static
 * methods derive pan, pinch and twist from those two positions. FingerFilter leaves out touches
 * that belong to the UI or were dropped.
 */
#include "engine/fingers.h"

#include <algorithm>
#include <cmath>

#include "engine/frame.h"
#include "engine/screen.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace {

constexpr float kShortTouch = 0.3f;  // maximum seconds of a tap or a swipe
// Initial `age`. The next frame sets it to 0, because that frame's duration includes time before the touch.
constexpr float kJustDown = -1;
constexpr float kLongestTap = 20, kShortestSwipe = 100;  // in units of 1/1080 of the screen height

Vector2 Scaled(const Vector2& pixels) { return pixels * 1080.0f / static_cast<float>(Screen::Instance().height); }

// The stage counts y from the top: with a height of 1080, y = 1000 becomes 80.
Vector2 OnStage(const Vector2& position) {
    return ui::Stage::Instance().FromPixels({position.x, Screen::Instance().height - position.y});
}

template <class Place>
float MeanDistance(const std::vector<Finger>& fingers, const Vector2& center, Place place) {
    float sum = 0;
    for (const Finger& finger : fingers) sum += glm::distance(finger.*place, center);
    return sum / fingers.size();
}

}  // namespace

bool Finger::IsOverUi() const { return ui::Stage::Instance().IsOnUI(OnStage(position)); }

Fingers::Fingers() {
    Frame::Instance().OnUpdate.Add(&ui::Stage::Instance().Root(), [this] { BeginFrame(); });
    Frame::Instance().OnEnd.Add(&ui::Stage::Instance().Root(), [this] { EndFrame(); });
}

void Fingers::Down(int id, const Vector2& position) {
    ui::Component& root = ui::Stage::Instance().Root();
    const auto isUi = [&](const ui::Object* object) { return object && object != &root; };
    const Vector2 onStage = OnStage(position);
    ui::Object* const target = root.HitTest(onStage);
    // The root itself counts as empty space. A touch on the UI may pass to the scene only if
    // FindDragged yields nothing but the root or null.
    const bool isOverUi = isUi(target), mayBeForScene = isOverUi && !isUi(ui::Touches::FindDragged(target, onStage));
    ui::Touches::Instance().Begin(id, onStage);
    if (!mEnabled) return;
    // A lifted finger stays until EndFrame, so a quick new touch with the same id could otherwise
    // be confused with it.
    std::erase_if(mFingers, [=](const Finger& finger) { return finger.id == id; });
    mFingers.push_back({.id = id,
                        .position = position,
                        .lastPosition = position,
                        .startPosition = position,
                        .age = kJustDown,
                        .startedOverUi = isOverUi,
                        .mayBeForScene = mayBeForScene,
                        .number = ++mLastNumber});
    GiveDragsToScene();
    // Listeners get a copy, because disabling the fingers clears the list.
    OnFingerDown.Raise(Finger(mFingers.back()));
}

void Fingers::Move(int id, const Vector2& position) {
    ui::Touches::Instance().Move(id, OnStage(position));
    for (Finger& finger : mFingers)
        if (finger.id == id) finger.position = position;
    GiveDragsToScene();
}

void Fingers::Up(int id, const Vector2& position) {
    ui::Touches::Instance().End(id, OnStage(position));
    const auto found = std::ranges::find(mFingers, id, &Finger::id);
    // Touches that began while disabled, or before SetEnabled cleared the list, are unknown here.
    if (found == mFingers.end()) return;
    found->position = position;
    found->isDown = false;
    const Finger lifted = *found;
    OnFingerUp.Raise(lifted);
    if (lifted.age > kShortTouch) return;
    // On a screen 2160 pixels high, 40 pixels scale to 20 and are still a tap; a swipe needs 200.
    // Anything between raises neither.
    const float way = glm::length(Scaled(lifted.position - lifted.startPosition));
    if (way <= kLongestTap) OnFingerTap.Raise(lifted);
    else if (way >= kShortestSwipe) OnFingerSwipe.Raise(lifted);
}

// Clears the list even when enabling, so touches in progress raise no more events.
void Fingers::SetEnabled(bool enabled) {
    mEnabled = enabled;
    mFingers.clear();
}

void Fingers::GiveDragsToScene() {
    ui::Touches& touches = ui::Touches::Instance();
    for (Finger& finger : mFingers) {
        if (!finger.mayBeForScene) continue;
        // Cancelling the click first makes the check below release the finger in the same call.
        if (glm::distance(OnStage(finger.position), OnStage(finger.startPosition)) >= ui::kDragDistance)
            touches.CancelClick(finger.id);
        if (!touches.MayClick(finger.id)) finger.startedOverUi = false;
    }
}

void Fingers::BeginFrame() {
    // Uses indices, because a listener may clear the list by disabling the fingers.
    for (size_t i = 0; i < mFingers.size(); ++i) {
        if (!mFingers[i].isDown) continue;
        mFingers[i].age = mFingers[i].age < 0 ? 0 : mFingers[i].age + Frame::Instance().realDeltaTime;
        OnFingerMove.Raise(Finger(mFingers[i]));
    }
}

void Fingers::EndFrame() {
    std::erase_if(mFingers, [](const Finger& finger) { return !finger.isDown; });
    // A finger that joins later starts with equal positions, so it adds no movement of its own to
    // the gestures.
    for (Finger& finger : mFingers) finger.lastPosition = finger.position;
}

Vector2 Fingers::Center(const std::vector<Finger>& fingers) {
    Vector2 sum(0);
    for (const Finger& finger : fingers) sum += finger.position;
    return fingers.empty() ? sum : sum / static_cast<float>(fingers.size());
}

Vector2 Fingers::LastCenter(const std::vector<Finger>& fingers) {
    Vector2 sum(0);
    for (const Finger& finger : fingers) sum += finger.lastPosition;
    return fingers.empty() ? sum : sum / static_cast<float>(fingers.size());
}

Vector2 Fingers::ScaledDelta(const std::vector<Finger>& fingers) {
    return Scaled(Center(fingers) - LastCenter(fingers));
}

// Spreading gives less than 1: mean distances of 100 before and 200 now give 0.5. Fingers that
// coincide would divide by 0, hence the check.
float Fingers::PinchRatio(const std::vector<Finger>& fingers) {
    if (fingers.size() < 2) return 1;
    const float now = MeanDistance(fingers, Center(fingers), &Finger::position);
    return now > 0 ? MeanDistance(fingers, LastCenter(fingers), &Finger::lastPosition) / now : 1;
}

float Fingers::TwistDegrees(const std::vector<Finger>& fingers) {
    if (fingers.size() < 2) return 0;
    const Vector2 center = Center(fingers), last = LastCenter(fingers);
    float sum = 0;
    for (const Finger& finger : fingers) {
        const Vector2 now = finger.position - center, before = finger.lastPosition - last;
        // Cross and dot product give the signed angle without a jump at 180 degrees: from (1, 0)
        // to (0, 1) they are 1 and 0, so 90 degrees.
        sum += std::atan2(before.x * now.y - before.y * now.x, glm::dot(before, now));
    }
    return glm::degrees(sum / fingers.size());
}

const std::vector<Finger>& FingerFilter::Passed() {
    mPassed.clear();
    for (const Finger& finger : Fingers::Instance().All())
        if (!finger.startedOverUi && finger.number > mLastDropped) mPassed.push_back(finger);
    return mPassed;
}

// Numbers only grow: after dropping fingers 4 and 5, touch 6 passes even if it reuses an id.
void FingerFilter::DropAll() {
    for (const Finger& finger : Fingers::Instance().All()) mLastDropped = std::max(mLastDropped, finger.number);
}
