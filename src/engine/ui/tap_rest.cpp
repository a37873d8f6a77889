#include "engine/ui/tap_rest.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr double kRest = 0.75;     // seconds
constexpr double kTimeToSee = 1;   // a result that he taps on at, or what has come under his finger
constexpr double kTapsOn = 1.5;    // who hurries a long show along taps this seldom, and does not look
constexpr double kTimeToWake = 3;  // what then takes something from him

// "Back" lies in the same place on the next page: who taps on there means that one, too.
bool GoesOn(const Object* object) {
    while (object && !object->customData.contains("goes-on")) object = object->Parent();
    return object != nullptr;
}

bool IsInButton(const Object* object) {
    while (object && !dynamic_cast<const Button*>(object)) object = object->Parent();
    return object != nullptr;
}

}  // namespace

Rect TapRest::Around(const Vector2& position) {
    const Vector2 corner = position - Vector2(kSlipDistance);
    return {corner.x, corner.y, 2 * kSlipDistance, 2 * kSlipDistance};
}

Object* TapRest::WhatNeedsRest(const Vector2& position) {
    Object* object = Stage::Instance().Root().HitTest(position);
    while (object && object->needsRest == NeedsRest::No) object = object->Parent();
    return object;
}

bool TapRest::HasTapped(const Vector2& position, double seconds) const {
    return std::ranges::any_of(mTappedPlaces, [&](const TappedPlace& last) {
        return last.around.Contains(position) && mNow - last.time < seconds;
    });
}

bool TapRest::IsNew(const Vector2& position, double seconds) const {
    return mNewPlace.around.Contains(position) && mNow - mNewPlace.time < seconds;
}

bool TapRest::HasRested(const Vector2& position) const {
    const Object* object = WhatNeedsRest(position);
    if (object && object->needsRest == NeedsRest::Yes) return MayTakeFromHim(position);
    const bool hurries = mHurries || (object && !mHasChosen);
    if (IsNew(position, kTimeToSee) && HasTapped(position, hurries ? kTapsOn : kRest)) return false;
    if (!object || !HasTapped(position, kRest)) return true;
    return object == mLookedAt && mNow - mLookedSince >= kTimeToSee;
}

bool TapRest::MayTakeFromHim(const Vector2& position) const {
    if (HasTapped(position, kRest)) return false;
    if (IsNew(position, kTimeToSee) && !mHasChosen) return false;  // however slowly he hurried a show along
    const bool isAwake = mNow >= mLooksAwayUntil && !(mHurries && HasTapped(position, kTapsOn));
    return isAwake || !IsNew(position, kTimeToWake);
}

bool TapRest::Begin(const Vector2& position) {
    const bool hasRested = HasRested(position);
    Object* const unseen = hasRested ? nullptr : WhatNeedsRest(position);
    if (unseen != mLookedAt) mLookedSince = mNow;
    mLookedAt = unseen;
    mTapsOn = HasTapped(position, kTapsOn);
    mHasChosen = false;
    return hasRested;
}

void TapRest::Click(const Object* target) {
    mGoesOn = GoesOn(target);
    mHasChosen = IsInButton(target);
}

void TapRest::LetRest(const Object& changed) {
    if (!Touches::Instance().IsClicking()) LetRestAnyway(changed);
}

void TapRest::LetRestAnyway(const Object& changed) {
    const Rect place = changed.LocalToStage(changed.Bounds());
    Remember(place);
    Touches::Instance().CancelUnrested(place);
}

void TapRest::LetSee() {
    if (mGoesOn) return;
    mNewPlace = {Around(Touches::Instance().Position()), mNow};
    mHurries = mTapsOn && !mHasChosen;
}

void TapRest::LetSee(Object& window) {
    if (window.HitTest(Touches::Instance().Position())) LetSee();  // no other touches are taken while it fades in
}

void TapRest::DrawEye(double seconds) { mLooksAwayUntil = mNow + seconds + kRest; }

void TapRest::Update() {
    mNow += Clock::Instance().realFrameTime;
    std::erase_if(mTappedPlaces, [this](const TappedPlace& last) { return last.time + kTapsOn <= mNow; });
}

}  // namespace ui
