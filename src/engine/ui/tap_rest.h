// Ignores taps that were not meant for the object that received them. Objects with needs-rest, such as a button that
// pays, ignore taps where the player tapped a moment ago, and on an object that has just appeared under the finger,
// which is assumed to stay some seconds where it tapped last. All taps on one button count as the same place. Other
// objects only ignore the second half of a double tap, if its first half has opened or uncovered them.
#pragma once

#include <vector>

#include "base/singleton.h"
#include "engine/ui/object.h"

namespace ui {

class TapRest : public Singleton<TapRest> {
public:
    bool HasRested(const Vector2& position) const;    // whether a tap at this position counts
    static bool IsNeededAt(const Vector2& position);  // whether the object at this position ignores rapid taps

    // Call it when an object changes by itself, such as an expired offer. Acts like a tap on the whole object.
    void LetRest(const Object& changed);
    void LiftFinger();  // call it after a drag or a key press, because the next tap is deliberate

    // --- For Touches
    void Tap(const Vector2& position, Object* target);
    void Update();

private:
    struct TappedPlace {
        Rect around;
        double time;
    };

    // Returns whether there was a tap at this position in the last `seconds`.
    bool HasTapped(const Vector2& position, double seconds) const;

    double mNow = 0;  // seconds; a long frame counts little, because the player taps on without seeing anything new
    std::vector<TappedPlace> mTappedPlaces;  // of the last seconds
    Vector2 mFinger{0, 0};
    int mTapped = 0, mUnderFinger = 0;  // ids of the objects at mFinger: at the last tap, and now
    double mCameAt = 0;
};

}  // namespace ui
