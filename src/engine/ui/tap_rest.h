// Ignores accidental taps. Objects with needsRest, such as a button that pays, ignore rapid taps, and taps soon after
// they have appeared. Other objects only ignore the second tap of a double tap that has opened them.
#pragma once

#include <vector>

#include "base/singleton.h"
#include "engine/ui/object.h"

namespace ui {

constexpr double kDoubleTap = 0.4;  // maximum seconds between the two taps of a double tap

class TapRest : public Singleton<TapRest> {
public:
    bool HasRested(const Vector2& position) const;
    static bool IsNeededAt(const Vector2& position);  // whether the object at this position ignores rapid taps

    // Call it when an object changes by itself, such as an expired offer. Objects with needsRest in its area then
    // ignore taps for a moment.
    void LetRest(const Object& changed);
    // New objects at the last tapped position ignore taps briefly. Call this after a drag or key press to prevent that.
    void LiftFinger();

    // --- For Touches
    void Tap(const Vector2& position, Object* target);
    void Update();

private:
    struct TappedPlace {
        Rect around;
        double time;
        bool counted;     // false if the tap was ignored
        bool neededRest;  // whether the tapped object has needsRest
    };

    bool HasTapped(const Vector2& position, double seconds, bool includesIgnored = true) const;
    bool IsTappingOn() const;

    double mNow = 0;  // seconds
    std::vector<TappedPlace> mTappedPlaces;
    Vector2 mFinger{0, 0};
    int mTapped = 0, mUnderFinger = 0;
    double mCameAt = 0;
    bool mWasTappingOn = false;  // at mCameAt
};

}  // namespace ui
