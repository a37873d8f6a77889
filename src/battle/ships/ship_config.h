// Belongs on the root of a ship's body. tools/shipyard/prefabs.py sets its fields.
#pragma once

#include "battle/ships/named_animation_player.h"
#include "battle/ships/ship_attachments.h"
#include "battle/ships/ship_effects.h"
#include "battle/ships/ship_state_materials.h"
#include "battle/weapons/ship_weapon_config.h"
#include "framework/scene/lod_controller.h"

class Animator;

ENUM(ShipSizeTypeEnum, ShipSizeS, ShipSizeM, ShipSizeL, ShipSizeXL, ShipSizeXXXL)
ENUM(CameraLookAtPointType, ShipCenter, ShipHead, ShipStern, Gun1, Gun2, Gun3, Torpedo1, Torpedo2, Torpedo3, AirStrike1,
     AirStrike2, AirStrike3, Missile1, Missile2, Laser1, Laser2, OtherWeaponPoint1, OtherWeaponPoint2)

struct CameraLookTrans {
    // The lookups below go by position in the list and don't read this, so the two have to agree.
    CameraLookAtPointType PointType = CameraLookAtPointType::ShipCenter;
    Ref<SceneObject> Point;
    FIELDS(PointType, Point)
};

struct ShipCameraLookAtConfig {
    std::vector<CameraLookTrans> PointList;  // the index is the CameraLookAtPointType
    FIELDS(PointList)

    SceneObject* operator[](int index) const;  // null if there is no such point
    SceneObject* operator[](CameraLookAtPointType type) const { return (*this)[static_cast<int>(type)]; }
    SceneObject* GetLookAtTrans(CameraLookAtPointType pointType, bool returnCenterIfNull) const;
};

// Gives other code a single place to reach the parts of a ship. The members in FIELDS come from
// the prefab, while the special points and the private members are filled at run time. Order
// matters when setting up: Awake comes before scaling and loading, a custom skin before paint, and
// paint before the state materials, which take the map of copies that painting fills. Many methods
// simply forward to the weapons or the effects.
class ShipConfig : public Component {
public:
    using Points = std::vector<Vector3>;  // positions relative to the root

    ShipSizeTypeEnum ShipSizeType = ShipSizeTypeEnum::ShipSizeS;
    Vector3 ShipMeshSize{0};
    float RemapScale = 1;
    // If CustomAnimConfig isn't blank, LoadShipAnimation uses it instead of the path it is given.
    std::string CustomAnimConfig, CustomBattleSfxConfig;
    ShipCameraLookAtConfig CameraLookAtPointList;
    ShipWeaponConfig WeaponConfig;
    ShipEffectConfig EffectConfig;
    ShipAttachmentConfig AttachmentConfig;
    ::ShipPaintController ShipPaintController;
    // May be null. Its owner is the model on which fire and flooding effects are set up.
    Ref<ShipAnimationPlayer> ShipAnimationController;
    // There is no list for the back: a hit there is logged and lands at the target's position.
    Points LeftHitPoints, RightHitPoints, FrontHitPoints, TopHitPoints, MissingHitPoints;
    // Awake collects the active descendants of these into the special points. A null root means
    // that the ship has none of that kind.
    Ref<SceneObject> specialTopPointsRoot, specialMiddlePointsRoot, specialLowPointsRoot;
    FIELDS(ShipSizeType, ShipMeshSize, RemapScale, CustomAnimConfig, CustomBattleSfxConfig, CameraLookAtPointList,
           WeaponConfig, EffectConfig, AttachmentConfig, ShipPaintController, ShipAnimationController, LeftHitPoints,
           RightHitPoints, FrontHitPoints, TopHitPoints, MissingHitPoints, specialTopPointsRoot,
           specialMiddlePointsRoot, specialLowPointsRoot)

    Points specialTopPoints, specialMiddlePoints, specialLowPoints;

    SceneObject& Trans() const { return Owner(); }
    ::LodController* LodController() const { return mLodController; }
    ShipStateMaterialController* MaterialController() const { return mMaterialController.get(); }  // null until created

    // --- Initialisation
    void InitializeShipEffect(bool isInLobby, AssetLoadKit* loader, bool skipWave, const std::string& specialHeadTrail);
    void LoadWeaponAndAttachments(AssetLoadKit& loader, int nation, float flagScale, Callback<void()> onLoaded);
    // The callback also runs if no clips arrive, so the caller isn't left waiting.
    void LoadShipAnimation(const std::string& path, AssetLoadKit& loader, Callback<void()> callback);
    // Call it once, after Awake. The special points don't exist earlier, and a second call would
    // scale the points again although the model's scale is merely set.
    void InitializeShipScaleSize(float shipScale);
    // Destroys the whole object, including this component, so don't use the ship afterwards.
    void Dispose();

    // --- Materials
    void ApplyCustomSkinMaterials(const ShipCustomSkinConfigAsset* customSkinConfigAsset);
    // Materials already in matCollector keep their copies as they are. To change the paint of the
    // hull, pass a map without them.
    void ApplyShipPaintConfig(int tillingIndex, const ShipPaintConfig* paintConfig, ShipMaterialMap* matCollector);
    // Gives the ship its own copies of the materials without painting them.
    void InitShipBasicMaterialInstant(ShipMaterialMap* matCollector) { ApplyShipPaintConfig(0, nullptr, matCollector); }
    void InitializeShipStateMaterialControllerForBattle(const ShipMaterialMap& matCollector,
                                                        const ShipStateMaterialConfigAsset* matConfigs);
    // The pointers lead to parts of this ship. Don't keep them after the ship is gone or its
    // weapons or attachments change.
    std::vector<IShipMeshRenderCollector*> PaintedParts();

    // --- Sides, and where shots land in world space
    SideDirection GetTargetShipOnMySideDirection(const SceneObject& targetShipTrans) const;
    // Gives a side of the target, whereas the method above gives a side of this ship.
    SideDirection GetTargetShipSideFaceToSelf(const SceneObject& targetShipTrans) const;
    Vector3 GetRandomHitPoint(SideDirection side, const ShipConfig& targetShip) const;
    Vector3 GetRandomHitPoint(const ShipConfig& targetShip, AttackWeaponType weaponType) const;
    Vector3 GetSpecialHitPoint(SideDirection side, const ShipConfig& targetShip) const;
    Vector3 GetRandomSpecialHitPoint(const ShipConfig& targetShip, AttackWeaponType weaponType) const;
    Vector3 GetRandomMissingHitPoint(const ShipConfig& targetShip) const;

    // --- Weapons
    const auto& GetWeaponControllers(AttackWeaponType weapon) const {
        return WeaponConfig.GetWeaponControllers(weapon);
    }
    // The side says where the target lies as seen from this ship. It is converted because the
    // weapons count their guns by attack side.
    int GetGunNumberToTargetSide(AttackWeaponType weapon, SideDirection targetToMeSide) const {
        return WeaponConfig.GetWeaponGunCount(weapon, ShipWeaponConfig::TargetSideToAttackSide(targetToMeSide));
    }
    int GetBulletNumberToTargetSide(AttackWeaponType weapon, SideDirection targetToMeSide) const {
        return WeaponConfig.GetWeaponBulletCount(weapon, ShipWeaponConfig::TargetSideToAttackSide(targetToMeSide));
    }
    // Passes targetSide on as it is, unlike the two counts above, which convert it.
    void AimToTargetPosition(const Vector3& targetPos, float time, SideDirection targetSide, float pitch,
                             Ease pitchEaseType, const WeaponTypes& weaponTypes) const {
        WeaponConfig.AimToTargetPosition(targetPos, time, targetSide, pitch, pitchEaseType, weaponTypes);
    }
    void ResetGunRotation(float time) const { WeaponConfig.ResetGunRotation(time); }
    void PlayMuzzleEffectOnly(SideDirection targetSide, const MuzzleRipple& ripple,
                              const WeaponTypes& weaponTypes) const {
        WeaponConfig.PlayMuzzleEffectOnly(targetSide, ripple, weaponTypes);
    }
    void OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes) const {
        WeaponConfig.OnCloseUpEffectStart(effectDuration, weaponTypes);
    }
    void OnCloseUpEffectEnd() const { WeaponConfig.OnCloseUpEffectEnd(); }

    // --- Events
    void OnShipMoveSpeedChanged(float speedRate01) { EffectConfig.OnShipMoveSpeedChanged(speedRate01); }
    void OnShipDie() { EffectConfig.OnShipDie(); }
    void OnShipRevive() { EffectConfig.OnShipRevive(); }
    Animator* AvatarAnim() const;  // null unless the ship's mesh is animated
    bool HaveAvatarAnim() const { return AvatarAnim(); }
    bool PlayAvatarAnim(const std::string& stateName);

    void Awake() override;
    void Update() override;
    void OnDisable() override;
    // A lobby ship may already have disposed of its effects in OnDisable, so Dispose has to
    // tolerate a second call.
    void OnDestroy() override { EffectConfig.Dispose(); }

private:
    // Gives the side of targetShip that is hit, not a side of this ship.
    SideDirection SideHitBy(AttackWeaponType weaponType, const ShipConfig& targetShip) const;
    // The points belong to targetShip. This ship is only named in the error message.
    Vector3 PickHitPoint(const Points* points, const ShipConfig& targetShip) const;

    Ref<::LodController> mLodController;
    Ref<Animator> mAvatarAnim;
    // Owned by the ship, unlike the two references above. Null until battle materials are set up.
    std::unique_ptr<ShipStateMaterialController> mMaterialController;
    // Set by InitializeShipEffect. Decides whether OnDisable ends the effects.
    bool mIsInLobby = false;
};
