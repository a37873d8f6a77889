/*
 * Runs one enemy of the shooter through its life: standing, dying from a hit and being put back
 * for a new game. Start records the initial transform, parent and bone poses, and Reset later
 * restores them, so everything must be recorded before the first Reset. A collision leads to Die,
 * which plays a fall animation and schedules GoLimp to hand the body over to physics. The death
 * flag separates the living state from the dying one and is cleared at the end of Reset.
 */
#include "scenes/mini_game/target_controller.h"

#include "engine/audio/sound_group.h"
#include "engine/motion/animator.h"
#include "engine/physics/rigid_body.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "scenes/mini_game/shooter_layers.h"

void TargetController::Start() {
    Owner().SetPosition(ZToZero(Owner().Position()));
    animator = Owner().GetComponent<Animator>();
    collider = Owner().GetComponent<Collider>();
    Parent = Owner().Parent();
    localPos = Owner().LocalPosition();
    localRot = Owner().LocalRotation();
    const auto* body = Owner().GetComponent<RigidBody>();
    mIsKinematic = body && body->isKinematic;
    // The joints must be collected even on inactive bones, and Remember must run while the bones
    // are still in their initial pose.
    if (MuppetsRoot) {
        for (CharacterJoint* joint : MuppetsRoot->GetComponentsInChildren<CharacterJoint>(Inactive::Include))
            joint->usesProjection = true;
        Remember(*MuppetsRoot);
    }
    if (auto* game = ShooterGameManager::Instance()) game->AddTarget(*this);
    Reset();
}

// Walks the hierarchy depth first, so mBones holds the root itself and its descendants, with each
// parent before its children.
void TargetController::Remember(SceneObject& bone) {
    mBones.push_back({&bone, bone.LocalPosition(), bone.LocalRotation()});
    for (const auto& child : bone.Children()) Remember(*child);
}

void TargetController::OnCollisionEnter(const Collision& collision) {
    if (collision.other->layer == kPhysicalLayer02 && collision.other->tag != kWallTag)
        Die(collision.normal, collision.point);
}

// The death flag is set before CheckEnemy runs, so this enemy already counts as dead there. The
// fall is chosen by the angle between dir and the enemy's forward axis: a dot product of 0 or more
// plays die_F, a negative one die_B.
void TargetController::Die(const Vector3& dir, const Vector3& hitPoint) {
    if (death) return;  // two objects may hit the enemy at once
    death = true;
    const bool isFromBehind = glm::dot(dir, Owner().Forward()) >= 0;
    if (animator) animator->Play(isFromBehind ? "die_F" : "die_B");
    if (collider) collider->SetEnabled(false);
    if (DieEffect) {
        DieEffect->SetPosition(hitPoint);
        DieEffect->SetActive(true);
    }
    if (auto* body = Owner().GetComponent<RigidBody>()) body->isKinematic = true;
    SetPuppetSolid(true);
    Sounds::Instance().Play("MiniGame_Die");
    if (auto* game = ShooterGameManager::Instance()) game->CheckEnemy();
    if (am) am->Stop();
    am = GoLimp();
}

// Waits for DieLerpTime so that the fall animation can play, then disables the animator, which
// would otherwise keep posing the bones. The enemy moves under the game's object without a visible
// jump, and Reset undoes this.
Task<> TargetController::GoLimp() {
    co_await Seconds(DieLerpTime);
    if (animator) animator->SetEnabled(false);
    for (RigidBody* body : Owner().GetComponentsInChildren<RigidBody>(Inactive::Skip)) body->Rest();
    if (auto* game = ShooterGameManager::Instance()) Owner().SetParent(&game->Owner(), KeepPlace::World);
}

void TargetController::SetPuppetSolid(bool solid) {
    for (const Bone& bone : mBones)
        if (auto* shape = bone.object ? bone.object->GetComponent<Collider>() : nullptr) shape->SetEnabled(solid);
}

void TargetController::Victory() {
    if (!death && animator) animator->Play("victory");
}

void TargetController::Reset() {
    // A pending GoLimp has to be stopped first, or it would disable the animator of the revived
    // enemy.
    if (am) am->Stop();
    if (animator) animator->SetEnabled(true);
    SetPuppetSolid(false);
    // The parent comes back before the local position and rotation, because those were recorded
    // relative to it.
    Owner().SetParent(Parent, KeepPlace::World);
    Owner().SetLocalPosition(localPos);
    Owner().SetLocalRotation(localRot);
    if (collider) collider->SetEnabled(true);
    if (auto* body = Owner().GetComponent<RigidBody>()) {
        body->isKinematic = mIsKinematic;
        body->Rest();
    }
    if (animator) animator->Rebind();
    for (const Bone& bone : mBones) {  // restore the pose from before the fall
        if (!bone.object) continue;
        bone.object->SetLocalPosition(bone.localPosition);
        bone.object->SetLocalRotation(bone.localRotation);
    }
    if (animator) animator->Play("idle");
    if (DieEffect) DieEffect->SetActive(false);
    death = false;
}
