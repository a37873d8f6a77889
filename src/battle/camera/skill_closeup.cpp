/*
 * Runs a ship's close-up as one timed sequence: StartCloseupAnim stores the ship and settings,
 * Animate waits for OnInit, an optional delay and AnimDuration, and End cleans up and reports
 * back. Turning weapons act through TurnAndFlash, while aircraft are spawned onto the deck in
 * OnInit, take off in the start hook and return to the pool in the end hook. The state of a run
 * lives in the config asset itself, so one asset serves one ship at a time. mPlay marks the
 * current run, and resetting it drops the delayed calls guarded by it.
 */
#include "battle/camera/skill_closeup.h"

#include "base/gathered.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/rules/batch.h"
#include "battle/ships/ship_config.h"
#include "battle/weapons/air_plane_instance_controller.h"
#include "battle/weapons/launchers.h"
#include "battle/weapons/pooled_effects.h"
#include "engine/scene/prefab.h"
#include "engine/waits.h"

void SkillCloseupConfigBase::StartCloseupAnim(ShipConfig& ship, bool isPlayerSide,
                                              const AttackEffectConfigBase* attackEffectConfig,
                                              const std::string& effectPrefabPath, Callback<void()> onFinished) {
    // End must come before Init, because it still needs the previous run's ship and callback,
    // which are overwritten below.
    if (mPlay) End();
    mPlay = std::make_unique<Tracked>();
    Init(ship, isPlayerSide, attackEffectConfig, effectPrefabPath);
    mOnFinished = std::move(onFinished);
    ship.OnCloseUpEffectStart(AnimDuration, WeaponTypes);
    Animate(*mPlay, ship);
}

void SkillCloseupConfigBase::Init(ShipConfig& ship, bool isPlayerSide, const AttackEffectConfigBase* attackEffectConfig,
                                  const std::string& effectPrefab) {
    mShipConfig = &ship;
    mIsPlayerSide = isPlayerSide;
    mAttackEffectConfig = attackEffectConfig;
    mEffectPrefabPath = effectPrefab;
}

void SkillCloseupConfigBase::Dispose() {
    mShipConfig = nullptr;
    mAttackEffectConfig = nullptr;
    mEffectPrefabPath.clear();
}

// AnimDuration counts from the start hook, not from the call: with AnimStartDelay 0.5 and
// AnimDuration 3, End runs 3.5 seconds after OnInit reports back. An OnInit override that never
// calls its callback would keep the close-up waiting.
Task<> SkillCloseupConfigBase::Animate(const Tracked&, const ShipConfig&) {
    co_await WaitFor([this](auto done) { OnInit(done); });
    if (AnimStartDelay > 0.01f) co_await Seconds(AnimStartDelay);
    OnSkillCloseupAnimStart();
    co_await Seconds(AnimDuration);
    End();
}

void SkillCloseupConfigBase::End() {
    // Goes first, so that no pending flash or flight touches a plane that the end hook has already
    // given back.
    mPlay = nullptr;
    OnSkillCloseupAnimEnd();
    if (mShipConfig) mShipConfig->OnCloseUpEffectEnd();
    Dispose();
    // The callback is taken out and called last. If it starts this config again, mPlay is already
    // empty and the newly stored callback is not wiped.
    std::exchange(mOnFinished, nullptr)();
}

void SkillCloseUpAnimConfig::PlayWeaponAnimation(const ShipConfig& ship, AttackWeaponType weapon,
                                                 const std::string& animState, SideDirection targetSide,
                                                 Callback<void()> onAnimFinished) {
    ship.WeaponConfig.TryPlayWeaponAnim(weapon, animState, targetSide, std::move(onAnimFinished));
}

void TurningSkillCloseupConfig::TurnAndFlash(const TurningCloseUpAnimConfig& anim, float pitch, Ease pitchEase) {
    const ShipConfig& ship = *mShipConfig;
    if (anim.ShouldAimTarget) {
        // An enemy ship aims at the mirrored point: with the default values, (-50, 0, 0) becomes
        // (50, 0, 0) in ship space.
        const Vector3 aim =
            ship.Trans().PointToWorld(TargetLocalPosOffset * (mIsPlayerSide ? Vector3(1) : EnemyMirrorAxis));
        ship.ResetGunRotation(0);
        ship.AimToTargetPosition(aim, anim.RotateTime, TargetSide(), pitch, pitchEase, WeaponTypes);
        const float flashAt = anim.RotateTime + anim.MuzzleDelayTime;
        const MuzzleRipple ripple{mEffectPrefabPath, AnimDuration - flashAt, anim.ShootOrderFromFirst,
                                  anim.ShootOneByOneDelay};
        // The flash needs more than 0.2 seconds before the end. With RotateTime 1 and
        // MuzzleDelayTime 0.5, flashAt is 1.5: an AnimDuration of 3 leaves the ripple 1.5 seconds,
        // while 1.6 gives no flash.
        if (anim.ShowMuzzleEffect && !mEffectPrefabPath.empty() && flashAt < AnimDuration - 0.2f)
            DelayedCall(flashAt, Guard(Play(), [this, ripple] {
                            if (mShipConfig) mShipConfig->PlayMuzzleEffectOnly(TargetSide(), ripple, WeaponTypes);
                        }));
    }
    if (anim.ShouldPlayWeaponAnim)
        for (const AttackWeaponType weapon : WeaponTypes)
            anim.PlayWeaponAnimation(ship, weapon, anim.WeaponAnimName, TargetSide(), {});
}

// --- Aircraft

namespace {

// In a close-up, a plane casts a shadow, shows no trails, and only moves with the close-up's animation.
void SetOnShow(AirPlaneInstanceController& plane, bool isOnShow, const Vector3& modelScale) {
    plane.ModelRoot->SetLocalScale(modelScale);
    plane.SetEnabled(!isOnShow);
    if (plane.PlaneModel) plane.PlaneModel->castsShadows = isOnShow;
    for (SceneObject* trail : plane.Trails) SetShown(trail, !isOnShow);
}

}  // namespace

// Only the first entry of WeaponTypes counts, and if it is no plane, the result is the bomber
// without a look at the attack config. That config decides only when the list is empty.
AttackWeaponType AirPlaneSkillCloseupConfig::AirplaneType() const {
    if (!WeaponTypes.empty()) return IsAirPlane(WeaponTypes[0]) ? WeaponTypes[0] : AttackWeaponType::WeaponBomberPlane1;
    const auto* attack = dynamic_cast<const AirPlaneAttackEffectConfig*>(mAttackEffectConfig);
    return attack ? attack->WeaponType : AttackWeaponType::WeaponBomberPlane1;
}

void AirPlaneSkillCloseupConfig::OnInit(Callback<void()> onInitEnd) {
    const auto& weapons = mShipConfig->GetWeaponControllers(AirplaneType());
    GamePoolManager* pool = GamePoolManager::Instance();
    // Counts all controllers of this type, even those skipped below. TakeOff uses it to work out
    // the flight distance.
    mLauncherCount = static_cast<int>(weapons.size());
    Batch spawns;
    for (WeaponControllerBase* weapon : weapons) {
        const auto* launcher = dynamic_cast<AirPlaneLauncher*>(weapon);
        if (!launcher || !pool) continue;
        const auto onSpawned = [this, play = Ref(Play()), mount = Ref(launcher->Owner().Parent()),
                                done = spawns.Join()](SceneObject* object) {
            auto* plane = object ? object->GetComponent<AirPlaneInstanceController>() : nullptr;
            // A plane that arrives after the run has ended, or whose mount is gone, goes straight
            // back to the pool. done() follows in either case, so a failed spawn does not hold up
            // the close-up.
            if (play && mount && plane && plane->ModelRoot) PutOnDeck(*plane, mount);
            else PooledEffects::Despawn(object);
            done();
        };
        // Guarded by this rather than by Play(), because a late plane must still reach the
        // callback to be despawned.
        pool->SpawnAsync(launcher->PlanePrefabPathWithoutExt(), SpawnPoolType::Default, Guard(this, onSpawned));
    }
    spawns.Then(std::move(onInitEnd));
}

void AirPlaneSkillCloseupConfig::PutOnDeck(AirPlaneInstanceController& plane, SceneObject* mount) {
    // The scale is saved before SetOnShow changes it to 1, and the push comes before the position,
    // which counts this plane too: with an offset of -0.6, the first stands at -0.6 and the second
    // at -1.2.
    mAirplaneList.push_back({&plane, plane.ModelRoot->LocalScale()});
    plane.ModelRoot->SetActive(true);
    SetOnShow(plane, true, Vector3(1));
    plane.Owner().SetParent(mount, KeepPlace::Local);
    plane.Owner().SetLocalRotation(kNoRotation);
    plane.Owner().SetLocalPosition(kForward * PlaneAnimConfig.PositionOffset *
                                   static_cast<float>(mAirplaneList.size()));
}

void AirPlaneSkillCloseupConfig::OnSkillCloseupAnimStart() {
    // exchange hands out the old delay and stores the next one, so planes start at 0, 0.5 and 1
    // second with the default interval. A plane that is gone uses up no slot.
    for (float delay = 0; const Airplane& plane : mAirplaneList)
        if (plane.controller)
            TakeOff(plane.controller->Owner(), std::exchange(delay, delay + PlaneAnimConfig.FlyInterval));
}

void AirPlaneSkillCloseupConfig::TakeOff(SceneObject& plane, float delay) {
    const AirPlaneSkillCloseUpAnimConfig& anim = PlaneAnimConfig;
    const Vector3 start = plane.LocalPosition();
    // The way is long enough for the rearmost plane to reach MaxForwardDistance: with two
    // launchers and default values it is 5 + 1.2 = 6.2, which takes the second plane from -1.2 to
    // 5 and the first from -0.6 to 5.6.
    const float way = anim.MaxForwardDistance - anim.PositionOffset * static_cast<float>(mLauncherCount);
    const auto step = [&anim, start, way, plane = Ref(&plane)](float share) {
        if (!plane) return;
        const float rise = anim.FlyCurve.At(share);
        plane->SetLocalPosition(start + kForward * way * share + kUp * rise * anim.MaxHeight);
        // The nose follows the height on the curve, not its slope: a rise of 1 tilts the plane up
        // by 45 degrees.
        plane->SetLocalRotation(LookRotation(Normalized({0, rise, 1})));
    };
    Tweens::Instance().Add(anim.PlaneTakeOffDuration, Guard(Play(), step)).SetEase(Ease::InQuad).SetDelay(delay);
}

void AirPlaneSkillCloseupConfig::OnSkillCloseupAnimEnd() {
    for (const Airplane& plane : std::exchange(mAirplaneList, {})) {
        if (!plane.controller) continue;
        // Pooled planes are reused, so the changes made by PutOnDeck to scale, shadow, trails and
        // controller are undone before the plane is despawned.
        SetOnShow(*plane.controller, false, plane.originalModelScale);
        PooledEffects::Despawn(&plane.controller->Owner());
    }
}

GATHERED(TextTypes& types) {
    types.AddRecord<GunSkillCloseupConfig>("GunSkillCloseupConfig");
    types.AddRecord<MissileSkillCloseupConfig>("MissileSkillCloseupConfig");
    types.AddRecord<TorpedoSkillCloseupConfig>("TorpedoSkillCloseupConfig");
    types.AddRecord<AirPlaneSkillCloseupConfig>("AirPlaneSkillCloseupConfig");
}
