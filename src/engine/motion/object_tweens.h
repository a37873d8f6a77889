// Tweens that move, rotate and shake a scene object. Each starts from the object's state at the end of its delay.
// Tweens::KillAllOf(&object) stops them.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/tween.h"

Tween& TweenPosition(SceneObject& object, const Vector3& to, float seconds);
Tween& TweenLocalPosition(SceneObject& object, const Vector3& to, float seconds);
// Rotates in the direction with the smaller angle.
Tween& TweenRotation(SceneObject& object, const Quaternion& to, float seconds);
Tween& TweenLocalRotation(SceneObject& object, const Quaternion& to, float seconds);

struct Shake {
    Vector3 strength{1};    // maximum distance along each axis
    int vibrato = 10;       // swings per second
    float randomness = 90;  // random deviation of each swing's direction, in degrees
    bool fadesOut = true;
};

Tween& TweenShake(SceneObject& object, const Shake& shake, float seconds);
