// Belongs on the root of a weapon's model: aims, fires and plays animations.
#pragma once

#include "battle/rules/ship_view.h"
#include "battle/ships/model_lod_controller.h"
#include "battle/ships/ship_paint.h"
#include "engine/scene/scene_object.h"
#include "engine/tween.h"

ENUM(WeaponAttackSide, BothSide, LeftSide, RightSide)

using WeaponTypes = std::vector<AttackWeaponType>;

// Shows muzzle flashes without a shot, for close-ups.
struct MuzzleRipple {
    std::string effectPrefabPath;
    float effectDuration = 0;
    bool playOrder = true;  // if false, the muzzle flashes appear in reverse order
    float interval = 0;

    float DelayOf(int step) const { return interval > 0.01f ? static_cast<float>(step) * interval : 0; }
    bool Shows(int step) const { return DelayOf(step) == 0 || effectDuration > DelayOf(step); }
};

class WeaponControllerBase : public Component, public IShipMeshRenderCollector {
public:
    ::ShipPaintTillingConfig ShipPaintTillingConfig;
    std::vector<Ref<ModelLodController>> ModelsWithLod;
    FIELDS(ShipPaintTillingConfig, ModelsWithLod)

    std::vector<ShipMaterialCollector>& GetShipMaterialCollectors() override {
        return ShipPaintTillingConfig.MaterialList;
    }

    // --- Set when mounted
    AttackWeaponType WeaponType = AttackWeaponType::WeaponMainGun;
    WeaponAttackSide WeaponSide = WeaponAttackSide::BothSide;
    int WeaponPrefabTypeIndex = 0;  // index of the weapon's material in a skin

    virtual int BulletCount() const { return 0; }
    virtual bool CheckAttackWeaponSide(WeaponAttackSide) const { return true; }

    // Overrides must call the parameter onAttackFinished after the last bullet, but not the callback in WeaponShot.
    virtual void Shoot(int /*bulletInfoStartIdx*/, const WeaponShot&, Callback<void()> onAttackFinished) {
        onAttackFinished();
    }

    virtual void AimToTarget(const SceneObject& /*target*/, float /*time*/) {}
    virtual void AimToTargetPosition(const Vector3& /*targetPos*/, float /*time*/, float /*pitch*/, Ease) {}
    virtual void ResetGunRotation(float /*time*/) {}
    void PlayWeaponAnim(const std::string& animState, Callback<void()> onFinished);

    virtual void OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes);
    virtual void OnCloseUpEffectEnd();
    virtual void PlayMuzzleEffectOnly(const MuzzleRipple&) {}
    virtual int GetPlayMuzzleEffectCount() const { return 0; }
};

class GunController : public WeaponControllerBase {
public:
    std::string GunShootSFXType = "gun_l_01";
    Ref<SceneObject> GunsRootNode;  // the barrels rotate around this node
    std::vector<Ref<SceneObject>> EffectMuzzles, BulletSpawnPositions;
    FIELDS_AND_BASE(WeaponControllerBase, GunShootSFXType, GunsRootNode, EffectMuzzles, BulletSpawnPositions)

    int BulletCount() const override { return static_cast<int>(BulletSpawnPositions.size()); }
    bool CheckAttackWeaponSide(WeaponAttackSide attackSide) const override;
    void Shoot(int bulletInfoStartIdx, const WeaponShot& shot, Callback<void()> onAttackFinished) override;

    void AimToTarget(const SceneObject& target, float time) override;
    void AimToTargetPosition(const Vector3& targetPos, float time, float pitch, Ease pitchEaseType) override;
    void ResetGunRotation(float time) override;

    void PlayMuzzleEffectOnly(const MuzzleRipple& ripple) override;
    int GetPlayMuzzleEffectCount() const override { return static_cast<int>(EffectMuzzles.size()); }

    SceneObject* MuzzleAt(size_t index) const { return index < EffectMuzzles.size() ? EffectMuzzles[index] : nullptr; }
    void TryPlaySfx();  // plays a sound at most every 1.5 seconds

    void Awake() override;

private:
    void StopTurning();

    std::optional<double> mLastSfxPlayTime;
};
