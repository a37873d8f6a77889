// A trap: a hit triggers effects on other objects, which a new game resets.
#pragma once

#include "engine/physics/physics_space.h"
#include "scenes/mini_game/bullte_controller.h"

ENUM(OrganType, AnimationPlay, ColliderEnable, ColliderDisable, ActiveTrue, ActiveFalse, KinematicTure, KinematicFalse,
     AddForce)

struct OrganData {
    OrganType organType = OrganType::AnimationPlay;
    Ref<SceneObject> TriggerTarget;
    FIELDS(organType, TriggerTarget)
};

class OrganController : public Component, public CollisionReceiver {
public:
    std::vector<OrganData> organDatas;
    BullteCallBack bullteCallBack = BullteCallBack::Rebound;  // what happens to the bullet
    FIELDS(organDatas, bullteCallBack)

    void OrganTrigger(const Vector3& dir, Callback<void(BullteCallBack)> callback);
    void Reset();

    void Start() override;
    void OnCollisionEnter(const Collision& collision) override;

private:
    struct Part {  // initial state of an object, for Reset()
        Ref<SceneObject> object;
        Vector3 localPosition, localScale;
        Quaternion rotation;
        bool isActive, isSolid, isKinematic;
    };
    void Remember(SceneObject& object);
    static void Trigger(OrganType type, SceneObject& target, const Vector3& dir);

    std::vector<Part> mParts;
};
