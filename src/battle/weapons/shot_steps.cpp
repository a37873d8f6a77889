/*
 * Provides the steps around a shot: leading the target, flashing the muzzle, delaying a call and
 * handling the projectile's arrival.
 */
#include "battle/weapons/shot_steps.h"

#include "battle/weapons/pooled_effects.h"

namespace {

// Goes up one level if the muzzle's parent is inactive, since a flash below an inactive object
// wouldn't show. The result may be null.
SceneObject* FlashParent(const SceneObject& muzzle) {
    SceneObject* const parent = muzzle.Parent();
    return parent && !parent->IsActive() ? parent->Parent() : parent;
}

}  // namespace

BulletInfo AimedAhead(BulletInfo bullet, const AttackEffectConfigBase& effects, float delay) {
    // The bullet is a copy, so the caller's stays unchanged. A speed of 2 along an axis and a
    // delay of 1.5 move the target by 3.
    if (delay > 0.0001f) bullet.TargetPosition += effects.TargetShipForwardSpeed * delay;
    return bullet;
}

Callback<void()> Landing(const AttackEffectConfigBase& effects, const BulletInfo& bullet, Component* projectile,
                         Callback<void()> onLanded) {
    return Guard(&effects, [&effects, bullet, flown = Ref<Component>(projectile), onLanded] {
        // Both flags are needed for the hit effect; otherwise a splash appears. OnHitCallback runs
        // either way, before onLanded.
        if (bullet.IsHit && bullet.IsAnimHit)
            PooledEffects::SpawnAsync(effects.HitShipEffectPrefabPathWithoutExt(), bullet.TargetPosition,
                                      flown ? flown->Owner().Rotation() : kNoRotation);
        else PooledEffects::SpawnAsync(effects.HitWaterEffectPrefabPathWithoutExt(), bullet.TargetPosition);
        bullet.OnHitCallback();
        onLanded();
    });
}

void FlashMuzzle(const std::string& path, SceneObject* muzzle) {
    if (muzzle) PooledEffects::Spawn(path, muzzle->Position(), muzzle->Rotation(), FlashParent(*muzzle));
}

void FlashMuzzleAsync(const std::string& path, SceneObject* muzzle) {
    GamePoolManager* const pools = GamePoolManager::Instance();
    if (!muzzle || !pools || path.empty()) return;
    pools->SpawnAsync(path, muzzle->Position(), kNoRotation, FlashParent(*muzzle), SpawnPoolType::Default,
                      Guard(muzzle, [muzzle](SceneObject* flash) {
                          if (!flash) return;
                          // The muzzle may have moved or turned while the flash was loading, so
                          // its pose is read again.
                          flash->SetPosition(muzzle->Position());
                          flash->SetRotation(muzzle->Rotation());
                      }));
}

void NowOrAfter(float seconds, Callback<void()> call, float shortestWait) {
    if (seconds > shortestWait) DelayedCall(seconds, std::move(call));
    else call();
}
