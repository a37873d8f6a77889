// Attacks with these weapons end when the last bullet has landed.
#include "battle/weapons/launchers.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "battle/weapons/air_plane_instance_controller.h"
#include "battle/weapons/beam_controller.h"
#include "battle/weapons/bombs.h"
#include "battle/weapons/shot_steps.h"
#include "battle/weapons/torpedo_controller.h"
#include "engine/audio/sound_group.h"

namespace {

constexpr float kTakeOffInterval = 0.05f;

// Fires one projectile from each exit, number * BulletShootInterval seconds after the call: with
// an interval of 0.1, number 3 fires after 0.3 seconds. Every launch joins the batch while it is
// being scheduled, not when it fires, so the attack cannot end while launches are still waiting.
template <class Projectile, class Flight>
void LaunchInTurn(const AttackEffectConfigBase& effects, const std::string& path, const Flight& flight,
                  const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot,
                  Callback<void()> onAttackFinished) {
    Batch salvo;
    ForEachExit(gun, bulletInfoStartIdx, shot, [&](size_t number, SceneObject& place, const BulletInfo& info) {
        const float delay = static_cast<float>(number) * flight.BulletShootInterval;
        const auto launch = [&effects, path, moves = Ref(&flight), exit = Ref(&place),
                             muzzle = Ref(gun.MuzzleAt(number)), info, delay, onLaunch = shot.onAntiAirTargetSpawn,
                             onLanded = salvo.Join()] {
            // The exit or the flight settings may be gone after the delay. The join must still be
            // given back, or the attack would keep waiting for it.
            if (!exit || !moves) return onLanded();
            const BulletInfo bullet = AimedAhead(info, effects, delay);
            auto* projectile = PooledEffects::SpawnWith<Projectile>(path, *exit);
            // Built before the null check, because a missing projectile must still land its bullet
            // and release the batch.
            const auto land = Landing(effects, bullet, projectile, onLanded);
            if (!projectile) return land();
            constexpr bool isMissile = std::is_same_v<Projectile, MissileController>;
            // Comes before Shoot because a missile with an unknown flight type lands and is
            // despawned inside Shoot.
            if constexpr (isMissile) onLaunch(projectile);
            projectile->Shoot(bullet, *moves, land);
            (isMissile ? FlashMuzzle : FlashMuzzleAsync)(effects.MuzzleEffectPrefabPathWithoutExt(), muzzle);
        };
        NowOrAfter(delay, Guard(&effects, launch));
    });
    // Set after all joins, so a bullet that lands during the loop cannot finish the attack early.
    salvo.Then(std::move(onAttackFinished));
}

}  // namespace

void FixableGunController::AimToTargetPosition(const Vector3& targetPos, float time, float pitch, Ease pitchEaseType) {
    if (CanRotateYaw) GunController::AimToTargetPosition(targetPos, time, pitch, pitchEaseType);
}

void FixableGunController::ResetGunRotation(float time) {
    if (CanRotateYaw) GunController::ResetGunRotation(time);
}

// --- Lasers

void LaserGunController::Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) {
    const auto* effects = ConfigAs<LaserAttackEffectConfig>(shot.effectConfig, "LaserAttackEffectConfig");
    if (!effects) return onAttackFinished();
    effects->Shoot(*this, bulletInfoStartIdx, shot, std::move(onAttackFinished));
}

// A beam hits when it starts to fade.
void LaserAttackEffectConfig::Shoot(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot,
                                    Callback<void()> onAttackFinished) const {
    // Each beam joins twice, once for its fade and once for its hit, and the attack ends when both
    // are done for all beams.
    Batch salvo;
    ForEachExit(gun, bulletInfoStartIdx, shot, [&](size_t number, const SceneObject& exit, const BulletInfo& bullet) {
        auto* beam = PooledEffects::SpawnWith<BeamController>(LaserEffectPrefabPathWithoutExt(), exit);
        // Without a beam nothing joins the batch: the bullet lands immediately and the attack does
        // not wait for it.
        if (!beam) return Landing(*this, bullet, nullptr, nullptr)();
        beam->Owner().SetParent(exit.Parent(), KeepPlace::World);
        const auto onFaded = salvo.Join();
        beam->StartShoot(bullet.TargetPosition, TargetShipForwardSpeed, Guard(beam, [beam, onFaded] {
                             PooledEffects::Despawn(&beam->Owner());
                             onFaded();
                         }));
        // HitDelayTime is given for normal battle speed: 1.2 seconds at an extra ratio of 2 become
        // 0.6.
        const float delay = beam->HitDelayTime() / ExtraShotSpeed();
        DelayedCall(delay, Guard(this, [=, this, held = Ref(beam), onLanded = salvo.Join()] {
                        if (held) return Landing(*this, AimedAhead(bullet, *this, delay), held, onLanded)();
                        // The beam was destroyed before its hit. Its guarded fade callback cannot
                        // be counted on then, so both joins are released here.
                        onLanded();
                        onFaded();
                    }));
        FlashMuzzle(MuzzleEffectPrefabPathWithoutExt(), gun.MuzzleAt(number));
    });
    salvo.Then(std::move(onAttackFinished));
}

// --- Missiles

void MissileGunController::Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) {
    const auto* effects = ConfigAs<MissileAttackEffectConfig>(shot.effectConfig, "MissileAttackEffectConfig");
    if (!effects) return onAttackFinished();
    effects->Shoot(*this, bulletInfoStartIdx, shot, std::move(onAttackFinished));
}

void MissileAttackEffectConfig::Shoot(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot,
                                      Callback<void()> onAttackFinished) const {
    const auto* flight = ConfigAs<MissileMoveConfig>(shot.projectileConfig, "MissileMoveConfig");
    if (!flight) return onAttackFinished();
    LaunchInTurn<MissileController>(*this, MissilePrefabPathWithoutExt(), *flight, gun, bulletInfoStartIdx, shot,
                                    std::move(onAttackFinished));
}

// --- Torpedoes

void TorpedoLauncherController::Shoot(int bulletInfoStartIdx, const WeaponShot& shot,
                                      Callback<void()> onAttackFinished) {
    const auto* effects = ConfigAs<TorpedoAttackEffectConfig>(shot.effectConfig, "TorpedoAttackEffectConfig");
    const auto* flight = ConfigAs<TorpedoMoveConfig>(shot.projectileConfig, "TorpedoMoveConfig");
    if (!effects || !flight) return onAttackFinished();
    TryPlaySfx();
    LaunchInTurn<TorpedoController>(*effects, effects->BulletPrefabPathWithoutExt(), *flight, *this, bulletInfoStartIdx,
                                    shot, std::move(onAttackFinished));
}

void TorpedoLauncherController::PlayMuzzleEffectOnly(const MuzzleRipple& ripple) {
    const int count = GetPlayMuzzleEffectCount();
    // The delay follows the step, not the tube: with 4 tubes and playOrder false, step 0 plays
    // tube 3 and step 3 plays tube 0.
    for (int step = 0; step < count; ++step)
        if (ClipPlayer* tube = TorpedoAnims[ripple.playOrder ? step : count - 1 - step])
            NowOrAfter(ripple.DelayOf(step), Guard(tube, [tube] {
                           // The close-up may have ended during the delay and disabled the tube.
                           if (tube->IsEnabled()) tube->Play();
                       }));
    TryPlaySfx();
}

void TorpedoLauncherController::OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes) {
    GunController::OnCloseUpEffectStart(effectDuration, weaponTypes);
    // PlayMuzzleEffectOnly skips disabled tubes, so this has to come first.
    for (ClipPlayer* tube : TorpedoAnims)
        if (tube) tube->SetEnabled(true);
}

void TorpedoLauncherController::OnCloseUpEffectEnd() {
    GunController::OnCloseUpEffectEnd();
    for (ClipPlayer* tube : TorpedoAnims) {
        if (!tube) continue;
        tube->Rewind();
        tube->Stop();
        tube->SetEnabled(false);
        // The clip may have moved the parts; the direct children return to the tube's origin so
        // that the next close-up begins from the same pose.
        for (const auto& part : tube->Owner().Children()) part->SetLocalPosition(Vector3(0));
    }
}

// --- Aircraft

std::string AirPlaneLauncher::PlanePrefabPathWithoutExt() const { return GetPathWithoutExt(PlanePrefabPath); }

void AirPlaneLauncher::Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) {
    const auto* effects = ConfigAs<AirPlaneAttackEffectConfig>(shot.effectConfig, "AirPlaneAttackEffectConfig");
    // Looked up only if the effects exist, so the one null check below covers both configs.
    const auto* flight = effects ? ConfigAs<AirPlaneMoveConfig>(shot.projectileConfig, "AirPlaneMoveConfig") : nullptr;
    if (!flight) return onAttackFinished();
    effects->Shoot(*flight, *this, bulletInfoStartIdx, shot, std::move(onAttackFinished));
}

void AirPlaneAttackEffectConfig::Shoot(const AirPlaneMoveConfig& moveConfig, AirPlaneLauncher& launcher,
                                       int bulletInfoStartIdx, const WeaponShot& shot,
                                       Callback<void()> onAttackFinished) const {
    // A plane carries up to BulletCount bullets and takes fewer if the list runs out: 6 per plane,
    // 8 bullets and a start of 6 give 2.
    const int count = std::min(launcher.BulletCount(), static_cast<int>(shot.bullets.size()) - bulletInfoStartIdx);
    // Also keeps the code below valid: bombs[0] exists, and BulletCount is not 0 when it divides.
    if (count <= 0) return onAttackFinished();
    const auto first = shot.bullets.begin() + bulletInfoStartIdx;
    const BombLoad load{{first, first + count}, launcher.BombSpawnPositionCount, launcher.BulletSpawnInterval};
    // Bullets are dealt out in blocks of one plane each, so a start of 12 with 6 per plane is
    // plane 2, which waits 0.1 seconds.
    const int index = bulletInfoStartIdx / launcher.BulletCount();
    const float delay = static_cast<float>(index) * kTakeOffInterval;

    const auto launch = [=, this, deck = Ref(&launcher), flight = Ref(&moveConfig), target = shot.targetPosition,
                         onLaunch = shot.onAntiAirTargetSpawn] {
        if (!deck || !flight) return onAttackFinished();
        Sounds::Instance().PlayAt("bomber_takeoff", deck->Owner());
        const float destroyRate = load.bombs[0].DestroyRate;
        auto* plane =
            PooledEffects::SpawnWith<AirPlaneInstanceController>(deck->PlanePrefabPathWithoutExt(), deck->Owner());
        if (!plane) {
            if (destroyRate < 1)
                for (const BulletInfo& bomb : load.bombs) Landing(*this, bomb, nullptr, nullptr)();
            return onAttackFinished();
        }
        onLaunch(plane);
        // Below a rate of 1, the end of the attack is left to DropBomb. From 1 up,
        // onAttackFinished is also handed over directly as the last argument, so that it does not
        // depend on bombs being dropped.
        plane->TakeOff(target, *flight, index, delay, destroyRate,
                       Guard(this, [=, this] { DropBomb(*plane, load, onAttackFinished); }), nullptr,
                       destroyRate >= 1 ? onAttackFinished : nullptr);
    };
    DelayedCall(delay, Guard(this, launch));
}

// Drops the load in waves, one bomb per position. The load and the callback are taken by value
// because the coroutine can outlast the call that started it; the plane is a reference and must
// stay alive until the last wave.
Task<> AirPlaneAttackEffectConfig::DropBomb(AirPlaneInstanceController& plane, BombLoad load,
                                            Callback<void()> onAttackFinished) const {
    Batch falling;
    for (size_t i = 0; i < load.bombs.size(); ++i) {
        const size_t position = i % static_cast<size_t>(load.positionCount);
        // With 3 positions and 7 bombs, i = 3 and i = 6 wait, which gives waves of 3, 3 and 1.
        if (i > 0 && position == 0) co_await Seconds(load.interval);
        const auto& racks = plane.BulletSpawnPositions;
        // A plane without racks drops from its own position; a position beyond the last rack uses
        // rack 0.
        const SceneObject* rack = racks.empty() ? Ref(&plane.Owner()) : racks[position < racks.size() ? position : 0];
        if (!rack) continue;
        auto* bomb = PooledEffects::SpawnWith<AirStrikeBulletController>(BulletPrefabPathWithoutExt(), *rack);
        const auto land = Landing(*this, load.bombs[i], nullptr, falling.Join());
        if (!bomb) {
            land();
            continue;
        }
        bomb->BulletInfo = load.bombs[i];
        bomb->OnClear();
        bomb->Shoot(land);
    }
    // Reached after the last wave, so early landings cannot finish the attack while bombs remain
    // to be dropped.
    falling.Then(onAttackFinished);
}

GATHERED(TextTypes& types) {
    types.AddComponent<AirPlaneLauncher>("AirPlaneLauncher");
    types.AddComponent<LaserGunController>("LaserGunController");
    types.AddComponent<MissileGunController>("MissileGunController");
    types.AddComponent<TorpedoLauncherController>("TorpedoLauncherController");
}
