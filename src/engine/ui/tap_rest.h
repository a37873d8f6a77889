// Which taps are not meant for what lies under them. What takes something from the player counts none where he tapped a
// moment ago, nor where something new has just come under his finger, which stays for some seconds where he tapped
// last. All of a button is one place. All else is heard at once: only the second half of a double tap means nothing of
// what the first half has opened or uncovered.
#pragma once

#include <vector>

#include "base/singleton.h"
#include "engine/ui/object.h"

namespace ui {

class TapRest : public Singleton<TapRest> {
public:
    bool HasRested(const Vector2& position) const;    // a tap there counts
    static bool IsNeededAt(const Vector2& position);  // what lies there takes something from him

    // For what becomes another thing by itself, such as an offer that ends: as if he had just tapped there.
    void LetRest(const Object& changed);
    void LiftFinger();  // he does something else, and means what that brings

    // --- For Touches
    void Tap(const Vector2& position, Object* target);
    void Update();

private:
    struct TappedPlace {
        Rect around;
        double time;
    };

    bool HasTapped(const Vector2& position, double seconds) const;  // in the last ones

    double mNow = 0;  // seconds, in which a long frame counts little: he taps on meanwhile, and sees nothing
    std::vector<TappedPlace> mTappedPlaces;  // of the last seconds
    Vector2 mFinger{0, 0};
    int mTapped = 0, mUnderFinger = 0;  // the ids of what lay there when he tapped, and of what lies there now
    double mCameAt = 0;
};

}  // namespace ui
