/*
 * Aims and fires a ship's guns and supplies the defaults shared by its weapons.
 * GunController::Shoot spawns a shell per exit and reports the end once all have landed, while
 * muzzle flashes, the blast wave and the sound start at once. Aiming splits into turning the gun's
 * base and raising its barrels, and each new turn first stops the old one.
 */
#include "battle/weapons/weapon_controller.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "battle/ships/named_animation_player.h"
#include "battle/weapons/shells.h"
#include "battle/weapons/shot_steps.h"
#include "engine/audio/sound_group.h"
#include "engine/motion/object_tweens.h"

void WeaponControllerBase::PlayWeaponAnim(const std::string& animState, Callback<void()> onFinished) {
    auto* player = Owner().GetComponent<WeaponAnimationPlayer>();
    // Without a player the callback runs at once, so a caller that waits for the animation isn't
    // stuck.
    player ? player->Play(animState, 0, 0, false, std::move(onFinished)) : onFinished();
}

void WeaponControllerBase::OnCloseUpEffectStart(float, const WeaponTypes&) {
    for (ModelLodController* model : ModelsWithLod)
        if (model) model->SwitchLod(0);
}

void WeaponControllerBase::OnCloseUpEffectEnd() {
    for (ModelLodController* model : ModelsWithLod)
        if (model) model->ResetLodToDefault();
}

// The markers serve only as positions and directions, so they are hidden from the start.
void GunController::Awake() {
    for (SceneObject* marker : EffectMuzzles) SetShown(marker, false);
    for (SceneObject* marker : BulletSpawnPositions) SetShown(marker, false);
}

bool GunController::CheckAttackWeaponSide(WeaponAttackSide attackSide) const {
    return WeaponSide == WeaponAttackSide::BothSide || WeaponSide == attackSide;
}

void GunController::Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) {
    const auto* effects = ConfigAs<GunAttackEffectConfig>(shot.effectConfig, "GunAttackEffectConfig");
    const auto* flight = ConfigAs<GunBulletMoveConfig>(shot.projectileConfig, "GunBulletMoveConfig");
    if (!effects || !flight) return onAttackFinished();

    // Each shell joins the batch, and onAttackFinished runs after the last landing. If a shell
    // can't be spawned, its landing is called directly; otherwise the batch would never finish.
    Batch shells;
    ForEachExit(*this, bulletInfoStartIdx, shot, [&](size_t, const SceneObject& exit, const BulletInfo& bullet) {
        auto* shell = PooledEffects::SpawnWith<BulletController>(effects->BulletPrefabPathWithoutExt(), exit);
        const auto land = Landing(*effects, bullet, shell, shells.Join());
        shell ? shell->Shoot(bullet, *flight, land) : land();
    });
    for (SceneObject* muzzle : EffectMuzzles) FlashMuzzleAsync(effects->MuzzleEffectPrefabPathWithoutExt(), muzzle);
    PooledEffects::SpawnAsync(effects->ImpactWavePrefabPathWithoutExt(), AtHeight(Owner().Position(), 0.1f),
                              Owner().Rotation());
    TryPlaySfx();
    shells.Then(std::move(onAttackFinished));
}

void GunController::TryPlaySfx() {
    const double now = Clock::Instance().game.Now();
    // Skipped calls don't move the time: with calls at 0, 1 and 1.6 seconds, the first and third
    // are heard.
    if (mLastSfxPlayTime && now - *mLastSfxPlayTime <= 1.5) return;
    mLastSfxPlayTime = now;
    Sounds::Instance().PlayAt(GunShootSFXType, Owner());
}

void GunController::PlayMuzzleEffectOnly(const MuzzleRipple& ripple) {
    // The qualified call bypasses overrides, so the count always fits EffectMuzzles, which is
    // indexed below.
    const int count = GunController::GetPlayMuzzleEffectCount();
    // Delays grow with the step, so the first flash that comes too late ends the loop. An interval
    // of 0.2 and a duration of 0.5 give three flashes, at 0, 0.2 and 0.4 seconds.
    for (int step = 0; step < count && ripple.Shows(step); ++step) {
        const Ref<SceneObject> muzzle = EffectMuzzles[ripple.playOrder ? step : count - 1 - step];
        const auto flash = Guard(this, [muzzle, path = ripple.effectPrefabPath] { FlashMuzzleAsync(path, muzzle); });
        if (ripple.DelayOf(step) > 0) DelayedCall(ripple.DelayOf(step), flash).SetRealTime();
        else FlashMuzzleAsync(ripple.effectPrefabPath, muzzle);
    }
    TryPlaySfx();
}

void GunController::StopTurning() {
    Tweens::Instance().KillAllOf(&Owner());
    if (GunsRootNode) Tweens::Instance().KillAllOf(GunsRootNode);
}

void GunController::AimToTarget(const SceneObject& target, float time) {
    AimToTargetPosition(target.Position(), time, 10, Ease::OutQuad);
}

void GunController::AimToTargetPosition(const Vector3& targetPos, float time, float pitch, Ease pitchEaseType) {
    StopTurning();
    // The base turns on the flattened direction and never tilts; height is left to the barrels'
    // pitch, which is fixed by the caller and not computed from the target.
    TweenRotation(Owner(), LookRotation(Flattened(targetPos - Owner().Position())), time);
    if (GunsRootNode) TweenLocalRotation(*GunsRootNode, FromEuler({-pitch, 0, 0}), time).SetEase(pitchEaseType);
}

void GunController::ResetGunRotation(float time) {
    StopTurning();
    for (SceneObject* part : {&Owner(), static_cast<SceneObject*>(GunsRootNode)}) {
        if (!part) continue;
        // Very short times set the rotation directly, without a tween.
        if (time > 0.0001f) TweenLocalRotation(*part, kNoRotation, time);
        else part->SetLocalRotation(kNoRotation);
    }
}

GATHERED(TextTypes& types) { types.AddComponent<GunController>("GunController"); }
