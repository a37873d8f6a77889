// The wheel of a mouse does what fingers would: it scrolls the list under the pointer, and elsewhere it is a pinch.
#pragma once

#include "base/singleton.h"
#include "base/task.h"
#include "engine/fingers.h"
#include "engine/math.h"

class MouseWheel : public Singleton<MouseWheel>, public Tracked {
public:
    // The pointer is in pixels, as fingers are. Notches away from the player scroll up, or spread the fingers.
    void Turn(const Vector2& pointer, float notches);
    // Who clicks while it still zooms means the click, and not a third finger.
    void GiveWay();

private:
    Task<> Pinch(Vector2 pointer);
    void Both(void (Fingers::*act)(int, const Vector2&));
    void Lift();

    Vector2 mCenter{0, 0}, mReach{0, 0};
    float mNotchesToPinch = 0;
    bool mIsPinching = false;
};
