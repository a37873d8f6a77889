#include "engine/ui/tap_rest.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr double kRest = 0.75;      // seconds
constexpr double kDoubleTap = 0.4;  // a quicker one belongs to the last
constexpr double kTimeToSee = 1;    // what has come under his finger
constexpr Vector2 kNowhere{-1000};

// A button is one thing, whatever it shows.
int ThingAt(const Vector2& position) {
    Object* const object = Stage::Instance().Root().HitTest(position);
    const Object* const button = Button::Around(object);
    return button ? button->Id() : object ? object->Id() : 0;
}

}  // namespace

bool TapRest::IsNeededAt(const Vector2& position) {
    const Object* object = Stage::Instance().Root().HitTest(position);
    while (object && !object->needsRest) object = object->Parent();
    return object != nullptr;
}

bool TapRest::HasTapped(const Vector2& position, double seconds) const {
    return std::ranges::any_of(mTappedPlaces, [&](const TappedPlace& last) {
        return last.around.Contains(position) && mNow - last.time < seconds;
    });
}

bool TapRest::Sees() const { return Stage::Instance().Root().Touchable() && !isBusy; }

// Not while he presses something, which may shrink away from where he tapped last.
void TapRest::Look() {
    if (!Sees() || Touches::Instance().IsAnyDown()) return;
    if (const int thing = ThingAt(mFinger); std::exchange(mUnderFinger, thing) != thing) mCameAt = mNow;
}

bool TapRest::HasRested(const Vector2& position) {
    Look();
    const bool isNew =
        glm::distance(position, mFinger) < kSlipDistance && mUnderFinger != mTapped && mNow - mCameAt < kTimeToSee;
    if (IsNeededAt(position)) return !isNew && !HasTapped(position, kRest);
    return !isNew || !HasTapped(position, kDoubleTap);
}

void TapRest::Tap(const Vector2& position) {
    const bool isElsewhere = glm::distance(position, mFinger) >= kSlipDistance;
    if (Sees() && (isElsewhere || HasRested(position))) {
        mFinger = position;
        mTapped = mUnderFinger = ThingAt(position);
    }
    const Vector2 corner = position - Vector2(kSlipDistance);
    mTappedPlaces.push_back({{corner.x, corner.y, 2 * kSlipDistance, 2 * kSlipDistance}, mNow});
}

void TapRest::LetRest(const Object& changed) {
    mTappedPlaces.push_back({changed.LocalToStage(changed.Bounds()), mNow});
}

void TapRest::LiftFinger() { mFinger = kNowhere; }

void TapRest::Update() {
    mNow += Clock::Instance().realFrameTime;
    std::erase_if(mTappedPlaces, [this](const TappedPlace& last) { return last.time + kRest <= mNow; });
    Look();
}

}  // namespace ui
