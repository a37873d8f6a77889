// Translates the mouse wheel to touches: it scrolls the list under the pointer, and pinches elsewhere.
#pragma once

#include "base/singleton.h"
#include "base/task.h"
#include "engine/fingers.h"
#include "engine/math.h"

class MouseWheel : public Singleton<MouseWheel>, public Tracked {
public:
    // The pointer is in pixels. Notches away from the player scroll up, or zoom in.
    void Turn(const Vector2& pointer, float notches);
    // Call it before a click. Ends a running zoom, because the click would count as a third finger.
    void GiveWay();

private:
    Task<> Pinch(Vector2 pointer);
    void Both(void (Fingers::*act)(int, const Vector2&));
    void Lift();

    Vector2 mCenter{0, 0}, mReach{0, 0};
    float mNotchesToPinch = 0;
    bool mIsPinching = false;
};
