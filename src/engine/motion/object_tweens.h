// Tweens that move, turn and shake a scene object. Each begins from where the object is when its delay is over, and has
// the object as its target: Tweens::KillAllOf(&object) ends them.
#pragma once

#include "engine/scene/scene_object.h"
#include "engine/tween.h"

Tween& TweenPosition(SceneObject& object, const Vector3& to, float seconds);
Tween& TweenLocalPosition(SceneObject& object, const Vector3& to, float seconds);
Tween& TweenRotation(SceneObject& object, const Quaternion& to, float seconds);  // the short way round
Tween& TweenLocalRotation(SceneObject& object, const Quaternion& to, float seconds);

struct Shake {
    Vector3 strength{1};    // the widest swing along each axis
    int vibrato = 10;       // swings a second
    float randomness = 90;  // degrees by which a swing may differ from straight back
    bool fadesOut = true;
};

// Around its local position, where it also ends.
Tween& TweenShake(SceneObject& object, const Shake& shake, float seconds);
