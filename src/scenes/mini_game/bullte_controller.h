// A bullet, which bounces off walls and triggers what it hits.
#pragma once

#include "base/names.h"
#include "engine/scene/scene_object.h"

struct RayHit;

ENUM(BullteCallBack, Rebound, Disappear, Explode)

class BullteController : public Component {
public:
    float BullteSpeed = 1, BullteLive = 5;  // units per second, and lifetime in seconds; set from the shooter's values
    FIELDS(BullteSpeed, BullteLive)

    Vector3 CurrentDir{0};
    bool flying = false;
    float life = 5;  // seconds until the bullet disappears
    BullteCallBack bullteType = BullteCallBack::Rebound;

    void ReleaseBullte(const Vector3& source, const Vector3& target);
    void StopFly();
    void RecoverBullte();  // returns the bullet to the pool
    void HitCallBack(BullteCallBack type);

    void Update() override;

private:
    // Handles a hit; returns the bullet's movement for this frame.
    Vector3 Meet(const RayHit& hit, const Vector3& step);
    void Bounce(const Vector3& normal);
};
