// Controls a loaded ship model, in a battle or on display.
#pragma once

#include "battle/rules/ship_view.h"
#include "battle/ships/ship_config.h"

class EffectObjControllerBase;
class ShipItemData;
struct ship_flag_raw;

namespace ShipAnimationTypes {
// Returns the name of a random clip of the type, or of the clip at `idx`; empty for unknown types.
std::string GetAnimTypeName(ShipAnimTypes animType, int idx = -1);
}  // namespace ShipAnimationTypes

class SceneObjectController : public Tracked {
public:
    SceneObjectController(SceneObject& sceneObject, AssetLoadKit& loader);  // the loader must outlive the controller

    SceneObject* Trans() const { return mTrans; }
    SceneObject* NameAnchor() const { return mNameAnchor; }  // position of name and status bars; may be null

protected:
    Ref<SceneObject> mTrans;
    AssetLoadKit& mLoader;
    Ref<SceneObject> mNameAnchor;
};

class ShipViewController : public SceneObjectController {
public:
    using Done = Callback<void()>;

    ShipViewController(SceneObject& sceneObject, AssetLoadKit& loadKit, bool isInLobby, bool skipWave = false,
                       const std::string& specialHeadTrail = "");
    void Dispose();

    ::ShipConfig* ShipConfig() const { return mShipConfig; }  // null after Dispose()
    SceneObject* ShipModeRoot() const { return mShipModelRoot; }
    ShipSizeTypeEnum ShipSizeType() const { return mShipConfig->ShipSizeType; }

    // --- Loading
    void LoadShipWeaponsAndAttachments(const ShipItemData& shipItemData, Done onLoaded);
    void LoadShipWeaponsAndAttachments(int nation, float flagScale, Done onLoaded);
    void LoadCustomizationFlags(const ShipItemData& shipItemData, Done onLoaded);
    void LoadCustomizationFlag(int flagPointIndex, const ship_flag_raw* flagRaw, Done onLoaded);
    void LoadCustomizationFlag(int flagPointIndex, const std::string& flagPrefab, Done onLoaded);
    void LoadShipAnimation(Done onLoadedCallback);
    void InitializeShipScale(float shipScale);
    // Scales the ship to a length that is the same for all ships, then by shipScale.
    void InitializeShipScaleWithMesh(float shipScale);

    // --- Positions
    ShipView::Hull GetHull() const;
    SideDirection GetTargetShipOnMySideDirection(const ShipViewController& targetShip) const;
    Vector3 GetRandomHitPoint(const ShipViewController& targetShip, AttackWeaponType weaponType) const;
    Vector3 GetRandomSpecialHitPoint(const ShipViewController& targetShip, AttackWeaponType weaponType) const;
    Vector3 GetRandomMissingHitPoint(const ShipViewController& targetShip) const;

    // --- Weapons
    const WeaponConfig::Controllers& GetWeaponControllers(AttackWeaponType weapon) const {
        return Weapons().GetWeaponControllers(weapon);
    }
    int GetWeaponGunCountToTargetSide(AttackWeaponType weaponType, SideDirection targetToMeSide) const {
        return mShipConfig->GetGunNumberToTargetSide(weaponType, targetToMeSide);
    }
    int GetWeaponBulletCountToTargetSide(AttackWeaponType weaponType, SideDirection targetToMeSide) const {
        return mShipConfig->GetBulletNumberToTargetSide(weaponType, targetToMeSide);
    }
    WeaponControllerBase* GetFirstWeapon(AttackWeaponType weaponType, SideDirection targetSide) const {
        return Weapons().GetFirstWeapon(weaponType, targetSide);
    }
    void AimTarget(const SceneObject& target, float time, SideDirection targetSide, AttackWeaponType weaponType) const {
        Weapons().AimTarget(target, time, targetSide, weaponType);
    }
    void AimToTargetPosition(const Vector3& position, float time, SideDirection targetSide) const {
        Weapons().AimToTargetPosition(position, time, targetSide, 10, Ease::Linear, {});
    }
    void ResetGunRotation(float time) const { Weapons().ResetGunRotation(time); }
    void TryPlayWeaponAnim(AttackWeaponType weaponType, const std::string& animState, SideDirection targetSide,
                           Done onAnimFinished) const {
        Weapons().TryPlayWeaponAnim(weaponType, animState, targetSide, std::move(onAnimFinished));
    }
    // Fires `shootWeapon` and returns the next weapon, or fires all weapons of the shot's type if it is null.
    WeaponControllerBase* WeaponShoot(const WeaponShot& shot, WeaponControllerBase* shootWeapon);
    void NotifyPlaneAttackComing(AntiAirTarget& airTarget) const;

    // --- Clips. startTime is a share from 0 to 1.
    bool HasAnim(const std::string& stateName) const;
    void PlayAnimation(ShipAnimTypes animType, float fadeTime, float startTime, bool playPreviousAnimAfterFinished);
    void PlayAnimation(const std::string& stateName, float fadeTime, float startTime,
                       bool playPreviousAnimAfterFinished);
    void PlaySkillAnimation(const std::string& stateName, float fadeTime, bool playPreviousAnimAfterFinished,
                            Done onAnimEnd);
    void PlayAvatarAnim(const std::string& stateName);
    void StopAnimation();
    void PlayShipDieAnim(bool isMoving, float fadeTime, float startTime);

    // --- Events
    void OnShipMoveSpeedChanged(float speedRate01) { mShipConfig->OnShipMoveSpeedChanged(speedRate01); }
    void OnShipDie(bool isMoving);
    void OnShipRevive();
    void OnSummonObject(int summonerIndex, Done onSummonCallback, Done onStartNextCallback) const;
    void OnShipShieldModified(float currentShield);

    // --- The permanent effect
    SceneObject* SpecialEffect() const { return mSpecialEffect; }
    void SetSpecialEffect(SceneObject& effect);
    void SetSpecialEffectValue(int curCount, int maxValue);
    void ShowSpecialEffect();
    void HideSpecialEffect(Done callback);  // without an effect, calls back at once
    bool HaveShieldBasedSpecialEffect() const;

private:
    const ShipWeaponConfig& Weapons() const { return mShipConfig->WeaponConfig; }
    ShipAnimationPlayer* AnimationPlayer() const;

    Ref<::ShipConfig> mShipConfig;
    Ref<SceneObject> mShipModelRoot, mSpecialEffect;
    Ref<EffectObjControllerBase> mEffectObjControllerBase;
};
