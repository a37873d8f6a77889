// The weapons of a ship, by type.
#pragma once

#include <array>

#include "battle/weapons/weapon_controller.h"

class AssetLoadKit;

// Settings for the weapon on one mount.
class WeaponLoader : public Component {
public:
    std::string WeaponPrefabPath;  // overrides the prefab of the weapon's type
    int WeaponIndex = 1;           // index of the weapon's material in a skin
    WeaponAttackSide WeaponSide = WeaponAttackSide::BothSide;
    FIELDS(WeaponPrefabPath, WeaponIndex, WeaponSide)
};

// Aims and fires all weapons of one type on a ship.
class WeaponConfig : public Tracked {
public:
    AttackWeaponType WeaponType = AttackWeaponType::WeaponMainGun;
    std::string WeaponPrefabPath;
    Ref<SceneObject> RootNode;  // null if there are no weapons
    std::vector<Ref<SceneObject>> WeaponPostions;
    FIELDS(WeaponType, WeaponPrefabPath, RootNode, WeaponPostions)

    using Controllers = std::vector<Ref<WeaponControllerBase>>;

    void LoadWeapon(AssetLoadKit& loader, Callback<void()> onLoaded);
    const Controllers& WeaponControllers() const { return mWeaponControllers; }  // one for each mount; null if missing
    int GetBulletsNumber(WeaponAttackSide side) const { return mBulletsNumbers.at(static_cast<size_t>(side)); }
    int GetGunControllerNumber(WeaponAttackSide side) const {
        return mWeaponControllerNumbers.at(static_cast<size_t>(side));
    }
    WeaponControllerBase* GetFirstWeapon(WeaponAttackSide side) const;

    void AimTarget(WeaponAttackSide side, const SceneObject& target, float time) const;
    void AimToTargetPosition(WeaponAttackSide side, const Vector3& targetPos, float time, float pitch, Ease ease) const;

    void ShootAll(const WeaponShot& shot, WeaponAttackSide side) const;
    // Fires `shootWeapon`. Returns the weapon to fire next, or null after the last one.
    WeaponControllerBase* ShootOneByOne(const WeaponShot& shot, WeaponAttackSide side,
                                        WeaponControllerBase* shootWeapon) const;
    void TryPlayWeaponAnim(const std::string& animState, WeaponAttackSide side, Callback<void()> onFinished) const;
    void PlayMuzzleEffectOnly(WeaponAttackSide side, const MuzzleRipple& ripple) const;

private:
    void Mount(size_t slot, SceneObject& model, WeaponAttackSide side, int modelIndex);
    std::vector<WeaponControllerBase*> WeaponsOn(WeaponAttackSide side) const;

    Controllers mWeaponControllers;
    std::array<int, 3> mBulletsNumbers{}, mWeaponControllerNumbers{};
};

// All weapons of a ship. If several entries have the same weapon type, only the first one fires.
struct ShipWeaponConfig {
    std::vector<WeaponConfig> ConfigList;
    FIELDS(ConfigList)

    static WeaponAttackSide TargetSideToAttackSide(SideDirection targetSide);

    void LoadWeapon(AssetLoadKit& loader, Callback<void()> onLoaded);
    std::vector<WeaponControllerBase*> AllWeapons() const;
    const WeaponConfig::Controllers& GetWeaponControllers(AttackWeaponType weapon) const;
    int GetWeaponGunCount(AttackWeaponType weapon, WeaponAttackSide side) const;
    int GetWeaponBulletCount(AttackWeaponType weapon, WeaponAttackSide side) const;
    WeaponControllerBase* GetFirstWeapon(AttackWeaponType weapon, SideDirection targetSide) const;

    void AimTarget(const SceneObject& target, float time, SideDirection targetSide, AttackWeaponType weaponType) const;
    // If weaponTypes is empty, all weapons aim.
    void AimToTargetPosition(const Vector3& targetPos, float time, SideDirection targetSide, float pitch,
                             Ease pitchEaseType, const WeaponTypes& weaponTypes) const;
    void ResetGunRotation(float time) const;

    // Fires shootWeapon and returns the next weapon, or null after the last one. If shootWeapon is null, fires all
    // weapons of the shot's type that can fire to the target's side.
    WeaponControllerBase* WeaponShoot(const WeaponShot& shot, WeaponControllerBase* shootWeapon) const;
    void TryPlayWeaponAnim(AttackWeaponType weapon, const std::string& animState, SideDirection targetSide,
                           Callback<void()> onAnimFinished) const;

    // If weaponTypes is empty, no weapon flashes.
    void PlayMuzzleEffectOnly(SideDirection targetSide, const MuzzleRipple& ripple,
                              const WeaponTypes& weaponTypes) const;
    void OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes) const;
    void OnCloseUpEffectEnd() const;

    void ApplyShipPaint(int tillingIndex, const ShipPaintConfig* paintConfig, ShipMaterialMap* matList) const;
    void InitNoPaintMaterials(ShipMaterialMap* matList) const { ApplyShipPaint(0, nullptr, matList); }
    void ApplyShipCustomSkin(const ShipCustomSkinConfigAsset& skin) const;

private:
    const WeaponConfig* FirstOfType(AttackWeaponType weapon) const;
};
