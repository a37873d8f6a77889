/*
 * Runs a ship's body as one unit made of weapons, attachments, effects, paint, animation and hit
 * points. Awake looks up what the other methods rely on: the level-of-detail controller, the
 * avatar animator and the special hit points. Weapons, attachments and animation clips load
 * asynchronously and report through callbacks. Hit points are kept relative to the ship's root and
 * turned into world positions when picked, so they follow the ship as it moves. The pickers are
 * called on the attacking ship but read the points of the target.
 */
#include "battle/ships/ship_config.h"

#include "base/gathered.h"
#include "base/trimmed.h"
#include "battle/records/battle_info.h"
#include "battle/rules/batch.h"
#include "battle/rules/battle_manager.h"
#include "battle/weapons/anti_air_guns.h"
#include "engine/frame.h"
#include "engine/motion/animator.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/random.h"
#include "framework/assets/asset_load_kit.h"

namespace {

// Indexed by the value of a SideDirection, so the order has to match that enum.
constexpr const char* kSideNames[] = {"Left", "Right", "Front", "Back", "Top"};

// Walks the tree below parent depth first. An inactive marker is skipped together with everything
// below it, parent itself adds no point, and a null parent leaves the list unchanged.
void CollectMarkers(const SceneObject* parent, const SceneObject& ship, ShipConfig::Points& points) {
    if (!parent) return;
    for (const auto& marker : parent->Children()) {
        if (!marker->IsActiveSelf()) continue;
        points.push_back(ship.PointToLocal(marker->Position()));
        CollectMarkers(marker.get(), ship, points);
    }
}

// The offset isn't normalised, so the limit is a distance along the ship's axis, not an angle.
// Right and left are tested first: with unit axes, a target 5 to the right and 40 ahead is on the
// Right, while one 0.5 to the right and 40 ahead is in Front. Whatever passes no test counts as
// Back.
SideDirection SideOfShip(const SceneObject& ship, const Vector3& towards) {
    constexpr float kLeastDistance = 0.9f;
    const float across = glm::dot(towards, ship.Right());
    if (across > kLeastDistance) return SideDirection::Right;
    if (across < -kLeastDistance) return SideDirection::Left;
    return glm::dot(towards, ship.Forward()) > kLeastDistance ? SideDirection::Front : SideDirection::Back;
}

Vector3 AnyPointOf(const ShipConfig& ship, const ShipConfig::Points& points, const char* kind) {
    if (!points.empty())
        return ship.Trans().PointToWorld(points[Random::Instance().Range(0, static_cast<int>(points.size()))]);
    // An empty list is reported, but the caller still gets a position on the ship to aim at.
    LogError("{} does not have {} points !!!!!!", ship.Trans().Name(), kind);
    return ship.Trans().Position();
}

}  // namespace

SceneObject* ShipCameraLookAtConfig::operator[](int index) const {
    if (index < 0 || index >= std::ssize(PointList)) return nullptr;
    return PointList[index].Point;
}

SceneObject* ShipCameraLookAtConfig::GetLookAtTrans(CameraLookAtPointType pointType, bool returnCenterIfNull) const {
    SceneObject* point = (*this)[pointType];
    // Entry 0 is the ship's centre. It can be null as well, for instance when the list is empty.
    return point || !returnCenterIfNull ? point : (*this)[0];
}

void ShipConfig::Awake() {
    mLodController = Owner().GetComponent<::LodController>();
    if (!mLodController) LogError("Could not found LodController on ship {}!", Owner().Name());
    // The positions are taken once, so markers that are moved or activated later have no effect.
    CollectMarkers(specialTopPointsRoot, Owner(), specialTopPoints);
    CollectMarkers(specialMiddlePointsRoot, Owner(), specialMiddlePoints);
    CollectMarkers(specialLowPointsRoot, Owner(), specialLowPoints);
    const auto* skin = Owner().GetComponentInChildren<SkinnedMeshRenderer>(Inactive::Skip);
    // The animator is expected on the parent of the skinned mesh, not on the mesh itself.
    if (skin && skin->Owner().Parent()) mAvatarAnim = skin->Owner().Parent()->GetComponent<Animator>();
}

void ShipConfig::Update() { EffectConfig.Update(Frame::Instance().deltaTime); }

void ShipConfig::OnDisable() {
    // In battle the effects outlast a disabled ship and are disposed of in OnDestroy.
    if (mIsInLobby) EffectConfig.Dispose();
}

void ShipConfig::Dispose() {
    // The player is taken down before the object that this component belongs to is destroyed.
    if (ShipAnimationController) ShipAnimationController->DestroyManually();
    Owner().Destroy();
}

void ShipConfig::InitializeShipEffect(bool isInLobby, AssetLoadKit* loader, bool skipWave,
                                      const std::string& specialHeadTrail) {
    mIsInLobby = isInLobby;
    // Null for a ship without an animation player; the battle effects then get no model.
    SceneObject* model = ShipAnimationController ? &ShipAnimationController->Owner() : nullptr;
    if (!isInLobby) EffectConfig.Initialize(Owner(), model, skipWave, specialHeadTrail);
    else if (loader) EffectConfig.InitializeTempForLobby(*loader, Owner(), skipWave, specialHeadTrail);
    EffectConfig.Play();
}

void ShipConfig::LoadWeaponAndAttachments(AssetLoadKit& loader, int nation, float flagScale,
                                          Callback<void()> onLoaded) {
    // Each load joins the batch before Then is called, so onLoaded waits for the weapons and, if
    // requested, the attachments.
    Batch loads;
    WeaponConfig.LoadWeapon(loader, Guard(this, [this, done = loads.Join()] {
                                // The weapons can be added to the level-of-detail controller only
                                // now that they have been loaded. A ship without a controller
                                // skips this and still finishes.
                                if (mLodController)
                                    for (const WeaponControllerBase* weapon : WeaponConfig.AllWeapons())
                                        mLodController->AddLodCollectorOf(weapon->Owner());
                                done();
                            }));
    // Without a positive nation there are no attachments to load, and the batch waits for the
    // weapons alone.
    if (nation > 0)
        AttachmentConfig.LoadAttachments(loader, nation, flagScale, Guard(this, [this, done = loads.Join()] {
                                             if (mLodController) AttachmentConfig.AddLodCollectorsTo(*mLodController);
                                             done();
                                         }));
    loads.Then(std::move(onLoaded));
}

void ShipConfig::LoadShipAnimation(const std::string& path, AssetLoadKit& loader, Callback<void()> callback) {
    const auto onLoaded = Guard(this, [this, callback](ShipAnimationConfig* clips) {
        const auto add = [this](const ShipAnimationConfigItem& item) {
            // Clips are registered by name, so an item with a blank name is left out.
            if (!IsBlank(item.name)) ShipAnimationController->AddAnimationClip(item.name, item.AnimClip);
        };
        // The animation player is checked here rather than before loading, since it may be gone by
        // the time the clips arrive.
        if (clips && ShipAnimationController) {
            for (const auto& item : clips->AnimItems) add(item);
            for (const auto& extra : clips->ExtraAnims) add(extra.AnimItem);
        }
        callback();
    });
    // The ship's own setting takes precedence over the path from the caller.
    loader.LoadAsync<ShipAnimationConfig>(IsBlank(CustomAnimConfig) ? path : CustomAnimConfig, onLoaded);
}

void ShipConfig::InitializeShipScaleSize(float shipScale) {
    // Only the first child is scaled, not the root. Hit points are relative to the root, so they
    // have to be scaled separately below.
    Owner().Child(0).SetLocalScale(Vector3(shipScale));
    // Above this limit the points are multiplied in place: at a scale of 1.5, (0, 2, 10) becomes
    // (0, 3, 15).
    if (shipScale <= 1.01f) return;
    for (Points* points : {&LeftHitPoints, &RightHitPoints, &FrontHitPoints, &TopHitPoints, &MissingHitPoints,
                           &specialLowPoints, &specialMiddlePoints, &specialTopPoints})
        for (Vector3& point : *points) point *= shipScale;
}

void ShipConfig::ApplyCustomSkinMaterials(const ShipCustomSkinConfigAsset* customSkinConfigAsset) {
    if (!customSkinConfigAsset) return;
    // This replaces the hull's shared material and drops the ship's copy of it, so paint has to be
    // applied after the skin.
    ShipPaintController.ShipBodyPaintTillingConfig.ApplyCustomSkinConfig(customSkinConfigAsset->ShipBodyMaterial);
    WeaponConfig.ApplyShipCustomSkin(*customSkinConfigAsset);
    AttachmentConfig.ApplyShipCustomSkin(*customSkinConfigAsset);
}

void ShipConfig::ApplyShipPaintConfig(int tillingIndex, const ShipPaintConfig* paintConfig,
                                      ShipMaterialMap* matCollector) {
    // The same map goes to all three calls, so a copy made for the hull can be reused by the parts
    // that follow.
    ShipPaintController.ShipBodyPaintTillingConfig.ApplyPaintConfig(tillingIndex, paintConfig, matCollector);
    WeaponConfig.ApplyShipPaint(tillingIndex, paintConfig, matCollector);
    AttachmentConfig.ApplyPaintConfig(tillingIndex, paintConfig, matCollector);
}

void ShipConfig::InitializeShipStateMaterialControllerForBattle(const ShipMaterialMap& matCollector,
                                                                const ShipStateMaterialConfigAsset* matConfigs) {
    // A second call replaces the earlier controller, and pointers obtained from
    // MaterialController() become invalid.
    mMaterialController = std::make_unique<ShipStateMaterialController>();
    mMaterialController->Initialize(*this, matCollector, matConfigs);
}

std::vector<IShipMeshRenderCollector*> ShipConfig::PaintedParts() {
    std::vector<IShipMeshRenderCollector*> parts{&ShipPaintController};
    for (WeaponControllerBase* weapon : WeaponConfig.AllWeapons()) parts.push_back(weapon);
    if (AttachmentConfig.MiscConfig) parts.push_back(&*AttachmentConfig.MiscConfig);
    if (AttachmentConfig.AntiAirGunConfig) parts.push_back(&*AttachmentConfig.AntiAirGunConfig);
    return parts;
}

SideDirection ShipConfig::GetTargetShipOnMySideDirection(const SceneObject& targetShipTrans) const {
    const Vector3 towards = targetShipTrans.Position() - Owner().Position();
    // This mode knows only two sides. A target straight ahead has a dot product of 0 and counts as
    // Right.
    if (BattleManager::sInstance && BattleManager::sInstance->Info().ModeType == protocol::BattleModePvpRaid)
        return glm::dot(towards, Owner().Right()) >= 0 ? SideDirection::Right : SideDirection::Left;
    return SideOfShip(Owner(), towards);
}

SideDirection ShipConfig::GetTargetShipSideFaceToSelf(const SceneObject& targetShipTrans) const {
    return SideOfShip(targetShipTrans, Owner().Position() - targetShipTrans.Position());
}

SideDirection ShipConfig::SideHitBy(AttackWeaponType weaponType, const ShipConfig& targetShip) const {
    // Torpedoes, including those from planes, strike the side that faces the attacker. Other
    // weapons strike from above.
    const bool runsInWater = IsTorpedoType(weaponType) || IsTorpedoPlaneType(weaponType);
    return runsInWater ? GetTargetShipSideFaceToSelf(targetShip.Trans()) : SideDirection::Top;
}

Vector3 ShipConfig::PickHitPoint(const Points* points, const ShipConfig& targetShip) const {
    // Null means that the side has no list at all; AnyPointOf deals with a list that is empty.
    if (points) return AnyPointOf(targetShip, *points, "hit");
    LogError("Ship : {} no back side hit points !!!", Owner().Name());
    return targetShip.Trans().Position();
}

Vector3 ShipConfig::GetRandomHitPoint(SideDirection side, const ShipConfig& targetShip) const {
    switch (side) {
        case SideDirection::Left: return PickHitPoint(&targetShip.LeftHitPoints, targetShip);
        case SideDirection::Right: return PickHitPoint(&targetShip.RightHitPoints, targetShip);
        case SideDirection::Front: return PickHitPoint(&targetShip.FrontHitPoints, targetShip);
        case SideDirection::Top: return PickHitPoint(&targetShip.TopHitPoints, targetShip);
        // Back ends up here, because ships have no hit points for it.
        default: return PickHitPoint(nullptr, targetShip);
    }
}

Vector3 ShipConfig::GetSpecialHitPoint(SideDirection side, const ShipConfig& targetShip) const {
    const auto pick = [&](const SceneObject* root, const Points& points) {
        // The root shows whether points were set up. A root without active markers passes this
        // test, and the pick then falls back to the target's position.
        if (root) return PickHitPoint(&points, targetShip);
        LogError("Ship : {} {} not set hit points !!!", Owner().Name(), kSideNames[static_cast<int>(side)]);
        return Vector3(0);
    };
    switch (side) {
        case SideDirection::Left:
        // Both sides share the low points, so the result may lie on either side of the hull.
        case SideDirection::Right: return pick(targetShip.specialLowPointsRoot, targetShip.specialLowPoints);
        case SideDirection::Front: return pick(targetShip.specialMiddlePointsRoot, targetShip.specialMiddlePoints);
        case SideDirection::Top: return pick(targetShip.specialTopPointsRoot, targetShip.specialTopPoints);
        default: return PickHitPoint(nullptr, targetShip);
    }
}

Vector3 ShipConfig::GetRandomHitPoint(const ShipConfig& targetShip, AttackWeaponType weaponType) const {
    return GetRandomHitPoint(SideHitBy(weaponType, targetShip), targetShip);
}

Vector3 ShipConfig::GetRandomSpecialHitPoint(const ShipConfig& targetShip, AttackWeaponType weaponType) const {
    return GetSpecialHitPoint(SideHitBy(weaponType, targetShip), targetShip);
}

Vector3 ShipConfig::GetRandomMissingHitPoint(const ShipConfig& targetShip) const {
    return AnyPointOf(targetShip, targetShip.MissingHitPoints, "missing");
}

Animator* ShipConfig::AvatarAnim() const { return mAvatarAnim; }

bool ShipConfig::PlayAvatarAnim(const std::string& stateName) {
    if (mAvatarAnim) mAvatarAnim->SetTrigger(stateName);
    // Tells whether there was an animator to trigger, not whether it knows the state.
    return HaveAvatarAnim();
}

GATHERED(TextTypes& types) { types.AddComponent<ShipConfig>("ShipConfig"); }
