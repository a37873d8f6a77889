/*
 * Shows a ship's fire against air targets. ShipAntiAirGunConfig keeps the list of approaching
 * targets and regularly sorts them by distance into a long-range and a short-range emitter, which
 * fire tracers and flak at random targets of their own. Initialize derives the time between shots
 * and requests the particle emitters, which may arrive later. The component disables itself when
 * its list is empty, and the next approaching target enables it again.
 */
#include "battle/weapons/anti_air_guns.h"

#include "base/gathered.h"
#include "engine/audio/sound_group.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"

void AntiAirGunEffectEmitter::Initialize() {
    // Null muzzles have to go first, because the fire rate counts the rest and FireTracers uses
    // them unchecked.
    std::erase(EmitPositions, nullptr);
    // At 2 tracers per second from each of 4 muzzles, one leaves every 0.125 s. Zero means that
    // the group fires no tracers.
    mFireRate = FireRate > 0 && !EmitPositions.empty() ? 1 / FireRate / static_cast<float>(EmitPositions.size()) : 0;
    Clear();
    const auto load = [this](const std::string& path, Ref<ParticleEffectsEmitter>& kept) {
        if (path.empty()) return;
        GlobalParticleEmitterManager::SpawnEmitterAsync(
            GetPathWithoutExt(path), nullptr,
            Guard(this, [&kept](ParticleEffectsEmitter* emitter) { kept = emitter; }));
    };
    load(AntiAirBulletEffect, BulletEmitter);
    load(AntiAirExplosionEffect, ExplosionEmitter);
}

void AntiAirGunEffectEmitter::UpdateTarget(SceneObject& target, float sqrDistance) {
    // Removing the target first keeps it from being listed twice, and drops it once it is out of
    // range.
    RemoveTarget(&target);
    if (sqrDistance < Range * Range) mTargets.push_back(&target);
}

void AntiAirGunEffectEmitter::Clear() {
    mTargets.clear();
    // Starts with a full cooldown, so the first tracer leaves in the first frame with a target,
    // while flak waits for a second.
    mCurrentCD = mFireRate;
    mExplosionInterval = 1;
    mCurrentExplosionInterval = 0;
}

void AntiAirGunEffectEmitter::Update(float deltaTime) {
    RemoveTarget(nullptr);  // removes destroyed targets, whose Refs are null
    if (mTargets.empty()) return;
    if (BulletEmitter && mFireRate > 0) FireTracers(deltaTime);
    if (ExplosionEmitter) BurstFlak(deltaTime);
}

Vector3 AntiAirGunEffectEmitter::AnyTarget() const {
    return mTargets[Random::Instance().Range(0, static_cast<int>(mTargets.size()))]->Position();
}

void AntiAirGunEffectEmitter::FireTracers(float deltaTime) {
    mCurrentCD += deltaTime;
    if (mCurrentCD <= mFireRate) return;
    // Makes up for long frames: with 0.4 s collected and an interval of 0.125 s, three tracers
    // leave and 0.025 s is kept.
    for (; mCurrentCD > mFireRate; mCurrentCD -= mFireRate) {
        EmitBullet(EmitPositions[mCurrentGunIndex]->Position(), AnyTarget());
        mCurrentGunIndex = (mCurrentGunIndex + 1) % EmitPositions.size();
    }
    if (!mBurst) mBurst = Sounds::Instance().PlayAt("antiair_gun", *EmitPositions[mCurrentGunIndex]);
}

void AntiAirGunEffectEmitter::BurstFlak(float deltaTime) {
    mCurrentExplosionInterval += deltaTime;
    if (mCurrentExplosionInterval < mExplosionInterval) return;
    Random& random = Random::Instance();
    const Vector3 target = AnyTarget();
    const Vector3 error{random.Range(-0.1f, 0.1f), random.Range(-0.05f, 0.05f), random.Range(-0.1f, 0.1f)};
    // With a range of 20, the burst misses by up to 2 sideways and up to 1 in height.
    EmitExplosion(target + error * Range);
    mCurrentExplosionInterval -= mExplosionInterval;
    mExplosionInterval = random.Range(0.5f, 1.0f);
}

void AntiAirGunEffectEmitter::EmitBullet(const Vector3& position, const Vector3& targetPosition) {
    if (BulletEmitter) BulletEmitter->Emit(position, LookRotation(targetPosition - position), 1, 1);
}

void AntiAirGunEffectEmitter::EmitExplosion(const Vector3& position) {
    if (ExplosionEmitter) ExplosionEmitter->Emit(position, kNoRotation, 1, 1);
}

void ShipAntiAirGunConfig::Awake() {
    LongRangeAntiAirGun.Initialize();
    ShortRangeAntiAirGun.Initialize();
}

void ShipAntiAirGunConfig::OnEnable() {
    OnDisable();
    mIsShipAlive = true;
}

void ShipAntiAirGunConfig::OnDisable() {
    mAntiAirTarget.clear();
    LongRangeAntiAirGun.Clear();
    ShortRangeAntiAirGun.Clear();
}

void ShipAntiAirGunConfig::OnAirTargetComing(AntiAirTarget& airPlane) {
    // Has to come before the target is added, because OnEnable clears the list.
    SetEnabled(true);
    mAntiAirTarget.push_back(&airPlane);
}

void ShipAntiAirGunConfig::RemoveTarget(const SceneObject* target) {
    LongRangeAntiAirGun.RemoveTarget(target);
    ShortRangeAntiAirGun.RemoveTarget(target);
}

void ShipAntiAirGunConfig::Update() {
    if (!mIsShipAlive) return;
    const float seconds = Frame::Instance().deltaTime;
    LongRangeAntiAirGun.Update(seconds);
    ShortRangeAntiAirGun.Update(seconds);
    mCurrentUpdateTargetInterval += seconds;
    if (mCurrentUpdateTargetInterval <= UPDATE_TARGET_INTERVAL) return;
    mCurrentUpdateTargetInterval = 0;
    UpdateTargets();
}

void ShipAntiAirGunConfig::UpdateTargets() {
    for (AntiAirTarget* target : mAntiAirTarget) {
        if (!target) continue;
        const Vector3 way = target->Owner().Position() - Owner().Position();
        // Dead targets have to leave both emitters here, because they are dropped from the list
        // below and no later pass would find them.
        if (!target->IsAlive) RemoveTarget(&target->Owner());
        else
            for (AntiAirGunEffectEmitter* guns : {&LongRangeAntiAirGun, &ShortRangeAntiAirGun})
                guns->UpdateTarget(target->Owner(), glm::dot(way, way));
    }
    std::erase_if(mAntiAirTarget, [](const AntiAirTarget* target) { return !target || !target->IsAlive; });
    // Update then stops running until OnAirTargetComing enables the component again.
    if (mAntiAirTarget.empty()) SetEnabled(false);
}

GATHERED(TextTypes& types) { types.AddComponent<ShipAntiAirGunConfig>("ShipAntiAirGunConfig"); }
