#include "engine/ui/tap_rest.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr double kRest = 0.75;               // seconds during which objects with needsRest ignore further taps
constexpr double kRestOfReplacement = 1.25;  // the same, if the object has replaced the one that was tapped last
constexpr double kTimeToSee = 1;             // seconds that the player needs to notice a new object under the finger
constexpr double kStillThere = 5;            // seconds for which a tap is kept in mTappedPlaces
constexpr float kWander = 100;               // maximum distance that a thumb slips between rapid taps
constexpr Vector2 kNowhere{-1000};

// Returns the id of the button that contains the object, or else the object's own.
int IdOf(Object* thing) {
    if (Button* button = Button::Around(thing)) thing = button;
    return thing ? thing->Id() : 0;
}

Rect Around(const Vector2& position, float distance) {
    return {position.x - distance, position.y - distance, 2 * distance, 2 * distance};
}

// A tap anywhere on the same button counts as the same place.
bool IsSamePlace(const Rect& tapped, const Vector2& position) {
    const Button* button = Button::Around(Stage::Instance().Root().HitTest(position));
    return tapped.Contains(position) || (button && button->LocalToStage(button->Bounds()).Contains(tapped.Center()));
}

}  // namespace

bool TapRest::IsNeededAt(const Vector2& position) {
    const Object* object = Stage::Instance().Root().HitTest(position);
    while (object && !object->needsRest) object = object->Parent();
    return object != nullptr;
}

bool TapRest::HasTapped(const Vector2& position, double seconds) const {
    return std::ranges::any_of(mTappedPlaces, [&](const TappedPlace& last) {
        return mNow - last.time < seconds && IsSamePlace(last.around, position);
    });
}

bool TapRest::HasRested(const Vector2& position) const {
    const bool hasReplaced = mUnderFinger != mTapped && IsSamePlace(Around(mFinger, kSlipDistance), position);
    const bool isNew = hasReplaced && mNow - mCameAt < kTimeToSee;
    if (IsNeededAt(position)) return !isNew && !HasTapped(position, hasReplaced ? kRestOfReplacement : kRest);
    return !isNew || !HasTapped(position, kDoubleTap);
}

void TapRest::Tap(const Vector2& position, Object* target) {
    if (Stage::Instance().Root().Touchable() && HasRested(position)) {
        mFinger = position;
        mTapped = mUnderFinger = IdOf(target);
    }
    mTappedPlaces.push_back({Around(position, kWander), mNow});
}

void TapRest::LetRest(const Object& changed) {
    mTappedPlaces.push_back({changed.LocalToStage(changed.Bounds()), mNow});
}

void TapRest::LiftFinger() { mFinger = kNowhere; }

void TapRest::Update() {
    mNow += Clock::Instance().realFrameTime;
    std::erase_if(mTappedPlaces, [this](const TappedPlace& last) { return last.time + kStillThere <= mNow; });
    if (mTappedPlaces.empty()) LiftFinger();
    // Skips the check while a finger is down: a pressed button shrinks, so HitTest could miss it.
    if (Touches::Instance().IsAnyDown()) return;
    const int thing = IdOf(Stage::Instance().Root().HitTest(mFinger));
    if (std::exchange(mUnderFinger, thing) != thing) mCameAt = mNow;
}

}  // namespace ui
