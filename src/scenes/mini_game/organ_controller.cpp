/*
 * Applies a trap's effects to its targets and can undo them. Start() registers the trap, records
 * every target with its descendants and calls Reset() once, so play begins from the recorded
 * state. OrganTrigger() runs the effects for a bullet or for OnCollisionEnter(), and afterwards
 * tells the caller what becomes of the bullet.
 */
#include "scenes/mini_game/organ_controller.h"

#include "engine/motion/animator.h"
#include "engine/physics/rigid_body.h"
#include "engine/render/particle_system.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "scenes/mini_game/shooter_layers.h"

namespace {

constexpr float kPush = 100;

void SetSolid(const SceneObject& object, bool solid) {
    if (auto* collider = object.GetComponent<Collider>()) collider->SetEnabled(solid);
}

void SetKinematic(const SceneObject& object, bool kinematic) {
    if (auto* body = object.GetComponent<RigidBody>()) body->isKinematic = kinematic;
}

}  // namespace

void OrganController::Start() {
    // Comes before the recording, so that a trap that is its own target is remembered at the
    // adjusted place.
    Owner().SetPosition(ZToZero(Owner().Position()));
    if (auto* game = ShooterGameManager::Instance()) game->AddOrgan(*this);
    for (const OrganData& data : organDatas)
        if (data.TriggerTarget) Remember(*data.TriggerTarget);
    Reset();
}

// Records a parent before its children. Reset() depends on this order: it restores world
// rotations, and turning a parent afterwards would turn the children away from theirs. Missing
// components are recorded as false, and the setters skip them later.
void OrganController::Remember(SceneObject& object) {
    const auto* collider = object.GetComponent<Collider>();
    const auto* body = object.GetComponent<RigidBody>();
    mParts.push_back({&object, object.LocalPosition(), object.LocalScale(), object.Rotation(), object.IsActiveSelf(),
                      collider && collider->IsEnabled(), body && body->isKinematic});
    for (const auto& child : object.Children()) Remember(*child);
}

void OrganController::Reset() {
    for (const Part& part : mParts) {
        if (!part.object) continue;
        SceneObject& object = *part.object;
        object.SetLocalPosition(part.localPosition);
        object.SetRotation(part.rotation);
        object.SetLocalScale(part.localScale);
        object.SetActive(part.isActive);
        SetSolid(object, part.isSolid);
        SetKinematic(object, part.isKinematic);
        if (auto* body = object.GetComponent<RigidBody>()) body->Rest();
        // Leaves the "organ" state that an AnimationPlay effect may have started.
        if (auto* animator = object.GetComponent<Animator>()) animator->Play("default");
    }
}

void OrganController::OrganTrigger(const Vector3& dir, Callback<void(BullteCallBack)> callback) {
    for (const OrganData& data : organDatas)
        if (data.TriggerTarget) Trigger(data.organType, *data.TriggerTarget, dir);
    callback(bullteCallBack);
}

void OrganController::Trigger(OrganType type, SceneObject& target, const Vector3& dir) {
    switch (type) {
        case OrganType::AnimationPlay:
            if (auto* animator = target.GetComponent<Animator>()) {
                animator->Advance(0);
                animator->Play("organ");
            }
            return;
        case OrganType::ColliderEnable: return SetSolid(target, true);
        case OrganType::ColliderDisable: return SetSolid(target, false);
        case OrganType::ActiveTrue:
            // Must precede the search below, which skips inactive objects and would miss the
            // particles of a target that is still switched off.
            target.SetActive(true);
            for (ParticleSystem* particles : target.GetComponentsInChildren<ParticleSystem>(Inactive::Skip))
                particles->Restart();
            return;
        case OrganType::ActiveFalse: return target.SetActive(false);
        case OrganType::KinematicTure: return SetKinematic(target, true);
        case OrganType::KinematicFalse: return SetKinematic(target, false);
        case OrganType::AddForce:
            // A kinematic body doesn't respond to forces, so it is released first. If a collision
            // set off the trap, dir is zero and this release is the whole effect.
            SetKinematic(target, false);
            if (auto* body = target.GetComponent<RigidBody>()) body->AddForce(dir * kPush);
    }
}

void OrganController::OnCollisionEnter(const Collision& collision) {
    const SceneObject& other = *collision.other;
    // Reacts to enemies and to trap objects outside kPhysicalLayer01. No bullet is involved, hence
    // the zero direction and the empty callback.
    if ((other.tag == kOrganTag && other.layer != kPhysicalLayer01) || other.tag == kEnemyTag)
        OrganTrigger(Vector3(0), {});
}
