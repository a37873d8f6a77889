/*
 * Poses the marine and his gun, counts his bullets and reports his defeat to the game. Start
 * registers him with ShooterGameManager and saves the place to which Reset returns him. While
 * IKactive is set, HoldGun places the gun and LateUpdate bends the arms to reach it; LetGo clears
 * the flag and leaves the pose to the animator. Taking the last bullet starts a timer that loses
 * the game unless it has been decided by then.
 */
#include "scenes/mini_game/shooter_controller.h"

#include "engine/audio/sound_group.h"
#include "engine/motion/animator.h"
#include "engine/physics/physics_space.h"
#include "scenes/mini_game/arm_reach.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "scenes/mini_game/shooter_layers.h"

namespace {

// A gun model's barrel points along -x and its top along -y.
const Quaternion kGunToForward = FromEuler({180, -90, 0});

void Grip(const ShooterController::Arm& arm, const SceneObject* grip) {
    if (arm.Upper && arm.Lower && arm.Hand && grip)
        ReachWithArm(*arm.Upper, *arm.Lower, *arm.Hand, grip->Position(), grip->Rotation());
}

}  // namespace

void ShooterController::Start() {
    auto* game = ShooterGameManager::Instance();
    if (!game) return LogError("A shooter without a game");
    game->Shooter = this;
    game->InitEnemyCount();
    game->InitBullet();
    Owner().SetEulerAngles({0, AngleOffset + 90, 0});
    // The place must be flattened to z = 0 before localPos is read below, because Reset restores
    // that value.
    Owner().SetPosition(ZToZero(Owner().Position()));
    Parent = Owner().Parent();
    localPos = Owner().LocalPosition();
    localRot = Owner().LocalRotation();
    // Without SelfHarm the marine's collider is off, so his own bullets can't hit him.
    if (auto* collider = Owner().GetComponent<Collider>()) collider->SetEnabled(game->SelfHarm);
    animator = Owner().GetComponent<Animator>();
    Reset();
}

void ShooterController::Reset() {
    // A timer left from the previous round would otherwise end the new one.
    if (mLastBullet) mLastBullet->Stop();
    if (animator) {
        animator->Rebind();
        animator->Play("Blend Tree");
        // 0.5 is the level aim, halfway between down and up.
        animator->SetFloat("Blend", 0.5f);
        animator->Play("idle");
    }
    // The parent comes first, since the saved rotation and position are relative to it.
    Owner().SetParent(Parent, KeepPlace::World);
    Owner().SetLocalRotation(localRot);
    Owner().SetLocalPosition(localPos);
    death = false;
    IKactive = true;
    if (InjuredEffect) InjuredEffect->SetActive(false);
    if (Gun && LocalCenter) {
        Gun->SetPosition(LocalCenter->Position() + kRight * GunToBody);
        Gun->SetEulerAngles({180, 180, 0});
    }
    CurrentBulletCount = BulletCount;
    if (auto* game = ShooterGameManager::Instance()) game->OnLeftBulletCountChanged.Raise(BulletCount, BulletCount);
}

// --- Bullets

bool ShooterController::GetBullet() {
    if (!HasBullet()) return false;
    --CurrentBulletCount;
    if (auto* game = ShooterGameManager::Instance())
        game->OnLeftBulletCountChanged.Raise(BulletCount, CurrentBulletCount);
    if (CurrentBulletCount == 0) mLastBullet = LoseWhenLastBulletIsGone();
    return true;
}

Task<> ShooterController::LoseWhenLastBulletIsGone() {
    // Gives the last bullet its full lifetime to hit something. If it wins the game meanwhile,
    // GameOver ignores this call, as the state is no longer Playing.
    co_await Seconds(BullteLive);
    if (auto* game = ShooterGameManager::Instance()) game->GameOver(false);
}

void ShooterController::Shoot() {
    if (animator) animator->Play("Shoot");
    Sounds::Instance().Play("MiniGame_Shoot");
}

// --- Pose

void ShooterController::SetBlend(float blend) {
    if (!death && animator) animator->SetFloat("Blend", blend);
}

void ShooterController::TurnTo(float x) {
    // With the offset of 25, a point to the left gives -65 degrees and one to the right 115, so
    // both sides lean the same way from the side view.
    Owner().SetEulerAngles({0, AngleOffset + (Owner().Position().x > x ? -90.0f : 90.0f), 0});
}

void ShooterController::HoldGun(const Vector3& back, float distance, float kick) {
    if (!Gun || !LocalCenter) return;
    // `back` points away from the target, so subtracting it puts the gun on the target's side of
    // the centre.
    Gun->SetPosition(LocalCenter->Position() - back * distance);
    const Vector3 flat = ZToZero(back);
    // A zero direction can't be turned into a rotation, so the gun then keeps its last one.
    if (flat != Vector3(0)) Gun->SetRotation(LookRotation(flat) * kGunToForward * FromEuler({0, 0, kick}));
}

void ShooterController::LetGo(std::string_view state) {
    IKactive = false;
    if (!animator) return;
    animator->Play("null");
    animator->Play(state);
}

void ShooterController::Victory() { LetGo("victory"); }

void ShooterController::Die(const Vector3& hitPoint) {
    auto* game = ShooterGameManager::Instance();
    // Neither a second hit nor a hit after the victory may change the result.
    if (death || !game || game->gameState == ShooterGameState::Victory) return;
    death = true;
    LetGo("die");
    if (InjuredEffect) {
        InjuredEffect->SetPosition(hitPoint);
        InjuredEffect->SetActive(true);
    }
    Sounds::Instance().Play("MiniGame_Die");
    game->GameOver(false);
}

// Runs after the clips, which also move the arms.
void ShooterController::LateUpdate() {
    if (Gun) Gun->SetActive(IKactive);
    if (AnimationGun) AnimationGun->SetActive(!IKactive);
    if (!IKactive) return;
    Grip(RightArm, handle);
    Grip(LeftArm, clip);
}
