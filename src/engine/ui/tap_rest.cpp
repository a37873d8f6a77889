#include "engine/ui/tap_rest.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/touches.h"

namespace ui {

namespace {

constexpr double kRest = 0.75;             // seconds after a tap that counted in which needsRest ignores taps
constexpr double kRapid = 0.45;            // the same after any tap
constexpr double kTimeToSee = 1;           // seconds that the player needs to notice a new object under the finger
constexpr double kTimeToSeeTappingOn = 2;  // the same, if the player was tapping through a show
constexpr double kTappingOn = 2;           // maximum seconds since the last but one tap on that show
constexpr double kStillThere = 5;          // seconds for which a tap is kept in mTappedPlaces
constexpr float kWander = 100;             // maximum distance that a thumb slips between rapid taps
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

bool NeedsRest(const Object* object) {
    while (object && !object->needsRest) object = object->Parent();
    return object != nullptr;
}

}  // namespace

bool TapRest::IsNeededAt(const Vector2& position) { return NeedsRest(Stage::Instance().Root().HitTest(position)); }

bool TapRest::HasTapped(const Vector2& position, double seconds, bool includesIgnored) const {
    return std::ranges::any_of(mTappedPlaces, [&](const TappedPlace& last) {
        return (last.counted || includesIgnored) && mNow - last.time < seconds && IsSamePlace(last.around, position);
    });
}

// Whether the player taps through a show, and may go on before noticing that it has ended.
bool TapRest::IsTappingOn() const {
    const auto isOfShow = [this](const TappedPlace& last) {
        return last.counted && !last.neededRest && mNow - last.time < kTappingOn && IsSamePlace(last.around, mFinger);
    };
    return std::ranges::count_if(mTappedPlaces, isOfShow) >= 2;
}

bool TapRest::HasRested(const Vector2& position) const {
    const bool hasReplaced = mUnderFinger != mTapped && IsSamePlace(Around(mFinger, kSlipDistance), position);
    const double age = mNow - mCameAt;
    if (!IsNeededAt(position)) return !hasReplaced || age >= kTimeToSee || !HasTapped(position, kDoubleTap);

    const bool wasTappingOn = hasReplaced && mWasTappingOn;
    const bool isNew = hasReplaced && age < (wasTappingOn ? kTimeToSeeTappingOn : kTimeToSee);
    const bool isTappedAgain = IdOf(Stage::Instance().Root().HitTest(position)) == mTapped;
    return !isNew && !HasTapped(position, kRapid) && !HasTapped(position, kRest, wasTappingOn || isTappedAgain);
}

void TapRest::Tap(const Vector2& position, Object* target) {
    const bool counts = Stage::Instance().Root().Touchable() && HasRested(position);
    if (counts) {
        mFinger = position;
        mTapped = mUnderFinger = IdOf(target);
    }
    mTappedPlaces.push_back({Around(position, kWander), mNow, counts, NeedsRest(target)});
}

void TapRest::LetRest(const Object& changed) {
    mTappedPlaces.push_back(
        {.around = changed.LocalToStage(changed.Bounds()), .time = mNow, .counted = true, .neededRest = true});
}

void TapRest::LiftFinger() { mFinger = kNowhere; }

void TapRest::Update() {
    mNow += Clock::Instance().realFrameTime;
    std::erase_if(mTappedPlaces, [this](const TappedPlace& last) { return last.time + kStillThere <= mNow; });
    if (mTappedPlaces.empty()) LiftFinger();
    // Skips the check while a finger is down: a pressed button shrinks, so HitTest could miss it.
    if (Touches::Instance().IsAnyDown()) return;
    const int thing = IdOf(Stage::Instance().Root().HitTest(mFinger));
    if (std::exchange(mUnderFinger, thing) == thing) return;
    mCameAt = mNow;
    mWasTappingOn = IsTappingOn();
}

}  // namespace ui
