// Tracers and flak against aircraft and missiles. They are only visual and shoot nothing down.
#pragma once

#include "battle/presentation/shared_emitters.h"
#include "battle/ships/ship_paint.h"
#include "battle/weapons/shells.h"
#include "engine/audio/mixer.h"

// All guns with the same range, which fire in turn.
class AntiAirGunEffectEmitter : public Tracked {
public:
    float Range = 20;
    float FireRate = 2;  // tracers per second from each muzzle
    std::string AntiAirBulletEffect, AntiAirExplosionEffect;
    std::vector<Ref<SceneObject>> EmitPositions;
    FIELDS(Range, FireRate, AntiAirBulletEffect, AntiAirExplosionEffect, EmitPositions)

    Ref<ParticleEffectsEmitter> BulletEmitter, ExplosionEmitter;  // null until loaded

    void Initialize();
    void UpdateTarget(SceneObject& target, float sqrDistance);
    void RemoveTarget(const SceneObject* target) { std::erase(mTargets, target); }
    void Clear();
    void Update(float deltaTime);

    void EmitBullet(const Vector3& position, const Vector3& targetPosition);
    void EmitExplosion(const Vector3& position);

private:
    void FireTracers(float deltaTime);
    void BurstFlak(float deltaTime);
    Vector3 AnyTarget() const;

    std::vector<Ref<SceneObject>> mTargets;
    float mFireRate = 0, mCurrentCD = 0;  // seconds between two tracers, and since the latest one
    size_t mCurrentGunIndex = 0;
    Ref<Voice> mBurst;  // sound of the guns, which is repeated when it ends
    float mExplosionInterval = 1, mCurrentExplosionInterval = 0;
};

// Enabled only while something flies toward the ship.
class ShipAntiAirGunConfig : public Component, public IShipMeshRenderCollector {
public:
    static constexpr float UPDATE_TARGET_INTERVAL = 0.2f;

    ::ShipPaintTillingConfig ShipPaintTillingConfig;
    AntiAirGunEffectEmitter LongRangeAntiAirGun, ShortRangeAntiAirGun;
    FIELDS(ShipPaintTillingConfig, LongRangeAntiAirGun, ShortRangeAntiAirGun)

    std::vector<ShipMaterialCollector>& GetShipMaterialCollectors() override {
        return ShipPaintTillingConfig.MaterialList;
    }

    void OnAirTargetComing(AntiAirTarget& airPlane);
    void OnSetHostShipAlive(bool isAlive) { mIsShipAlive = isAlive; }
    void RemoveTarget(const SceneObject* target);

    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void UpdateTargets();

    std::vector<Ref<AntiAirTarget>> mAntiAirTarget;
    float mCurrentUpdateTargetInterval = 0;
    bool mIsShipAlive = true;
};
