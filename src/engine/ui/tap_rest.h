// Which taps are not meant for what lies under them. Who taps on at one place, to hurry a show along, must not pay for
// the next one, nor close a result unseen. So what needs a rest, with all in it, counts no tap where he has tapped a
// moment ago; a result that he goes on tapping at closes when he has had time to see it.
#pragma once

#include <vector>

#include "base/singleton.h"
#include "engine/ui/object.h"

namespace ui {

class TapRest : public Singleton<TapRest> {
public:
    bool HasRested(const Vector2& position) const;  // a tap there counts

    // For what changes by itself, such as an offer that ends: as if he had just tapped there. What his own tap changes
    // he has seen coming, but for rows that move up.
    void LetRest(const Object& changed);
    void LetRestAnyway(const Object& changed);
    // For what his last tap has closed or opened, and what comes out of the dark: who taps on there means nothing of
    // what has come under his finger, until he has had time to see it. But he does after "Back", which goes on.
    void LetSee();
    void LetSee(Object& window);  // if it lies under his finger, or did so until now
    // Something draws his eye, such as "Received": what takes something from him and has just come there waits.
    void DrawEye(double seconds);

    // --- For Touches
    bool Begin(const Vector2& position);  // whether the tap will count
    void End(const Vector2& position) { Remember(Around(position)); }
    void Click(const Object* target);
    void Update();

private:
    struct TappedPlace {
        Rect around;
        double time;
    };

    static Rect Around(const Vector2& position);
    static Object* WhatNeedsRest(const Vector2& position);
    bool HasTapped(const Vector2& position, double seconds) const;  // in the last ones
    bool IsNew(const Vector2& position, double seconds) const;      // what lies there has come in the last ones
    bool MayTakeFromHim(const Vector2& position) const;
    void Remember(const Rect& place) { mTappedPlaces.push_back({place, mNow}); }

    double mNow = 0;  // seconds, in which a long frame counts little: he taps on meanwhile, and sees nothing
    std::vector<TappedPlace> mTappedPlaces;  // of the last moments
    bool mTapsOn = false;                    // his last tap followed another one there
    bool mHasChosen = false;                 // it was on a button, and not to hurry something along
    bool mGoesOn = false;                    // on "Back", or the like
    Ref<Object> mLookedAt;                   // what he taps on at; null when his taps count
    double mLookedSince = 0;
    TappedPlace mNewPlace{};  // where he may not have seen yet what lies there now
    bool mHurries = false;    // he tapped on there when it came
    double mLooksAwayUntil = 0;
};

}  // namespace ui
