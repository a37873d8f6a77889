/*
 * Joins the parts of a loaded ship model behind one controller: weapons, flags, animations, avatar
 * clips and a special effect. The constructor takes the ShipConfig from the scene object and
 * prepares its effects; weapons, flags and animations are then loaded by separate calls that
 * report back through callbacks. Most work is passed on to the ShipConfig. Animation calls do
 * nothing without a player, but loading, positions, weapons, and the death and revival events need
 * a ShipConfig, so they must not be called after Dispose.
 */
#include "battle/ships/ship_view_controller.h"

#include <map>

#include "battle/rules/batch.h"
#include "battle/weapons/anti_air_guns.h"
#include "battle/weapons/special_effects.h"
#include "battle/weapons/summon_anim_controller.h"
#include "config/ship_flag_raw.h"
#include "config/ship_info_raw.h"
#include "config/system_config.h"
#include "engine/audio/sound_group.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"
#include "items/ship_item_data.h"

std::string ShipAnimationTypes::GetAnimTypeName(ShipAnimTypes animType, int idx) {
    using enum ShipAnimTypes;
    static const std::map<ShipAnimTypes, std::vector<std::string>> kNames = {
        {IDLE, {"Idle0"}},
        {MOVE_FORWARD, {"MoveForward0"}},
        {BIG_ATTACK_LEFT, {"BigAttackLeft0"}},
        {BIG_ATTACK_RIGHT, {"BigAttackRight0"}},
        {SMALL_ATTACK_LEFT, {"SmallAttackLeft0"}},
        {SMALL_ATTACK_RIGHT, {"SmallAttackRight0"}},
        {HIT_LEFT, {"HitLeft"}},
        {HIT_RIGHT, {"HitRight"}},
        {HIT_LEFT_BIG, {"HitLeftBig"}},
        {HIT_RIGHT_BIG, {"HitRightBig"}},
        {DIE, {"Die0", "Die1", "Die2"}},
        {DIE_MOVE, {"DieMove0", "DieMove1", "DieMove2"}}};
    const auto found = kNames.find(animType);
    // The empty name reaches the player unchanged if the type came through PlayAnimation.
    if (found == kNames.end()) return "";
    const int count = static_cast<int>(found->second.size());
    // An index outside the list counts as no choice. DIE with -1 or 5 picks one of its three clips
    // at random, while IDLE has a single clip and gives Idle0 for any index.
    if (idx < 0 || idx >= count) idx = count == 1 ? 0 : Random::Instance().Range(0, count);
    return found->second[idx];
}

SceneObjectController::SceneObjectController(SceneObject& sceneObject, AssetLoadKit& loader)
    : mTrans(&sceneObject), mLoader(loader), mNameAnchor(sceneObject.FindChild("ModelRoot/NameAnchor")) {}

ShipViewController::ShipViewController(SceneObject& sceneObject, AssetLoadKit& loadKit, bool isInLobby, bool skipWave,
                                       const std::string& specialHeadTrail)
    : SceneObjectController(sceneObject, loadKit),
      mShipConfig(sceneObject.GetComponent<::ShipConfig>()),
      mShipModelRoot(sceneObject.FindChild("ModelRoot")) {
    if (mShipConfig) mShipConfig->InitializeShipEffect(isInLobby, &loadKit, skipWave, specialHeadTrail);
}

void ShipViewController::Dispose() {
    // The scene object may have no ShipConfig. Clearing the reference also makes a second Dispose
    // harmless and turns later animation calls into no-ops, because AnimationPlayer then returns
    // null.
    if (mShipConfig) mShipConfig->Dispose();
    mShipConfig = nullptr;
}

void ShipViewController::LoadShipWeaponsAndAttachments(const ShipItemData& shipItemData, Done onLoaded) {
    // Don't use shipItemData in callbacks, because it may be destroyed before the loads end.
    Batch loads;
    // The row must exist, since it is used without a check. Its nation and flag scale are read
    // here, before the loads start, so this function's callbacks don't need the item.
    const ship_info_raw& row = *shipItemData.ShipInfoRaw();
    LoadShipWeaponsAndAttachments(row.nation, row.flag_scale, loads.Join());
    LoadCustomizationFlags(shipItemData, loads.Join());
    loads.Then(std::move(onLoaded));
}

void ShipViewController::LoadShipWeaponsAndAttachments(int nation, float flagScale, Done onLoaded) {
    mShipConfig->LoadWeaponAndAttachments(mLoader, nation, flagScale, std::move(onLoaded));
}

void ShipViewController::LoadCustomizationFlags(const ShipItemData& shipItemData, Done onLoaded) {
    Batch loads;
    // Without customization data no flag is loaded. Otherwise each slot joins the batch, even an
    // empty one, and LoadCustomizationFlag reports an empty slot as done at once.
    if (const ShipCustomizationData* dress = shipItemData.CustomizationData())
        for (int index = 0; index < SystemConfig::CustomizationFlagSlotsCount; ++index)
            LoadCustomizationFlag(index, dress->GetFlagRawData(index), loads.Join());
    loads.Then(std::move(onLoaded));
}

void ShipViewController::LoadCustomizationFlag(int flagPointIndex, const ship_flag_raw* flagRaw, Done onLoaded) {
    // A slot without a flag must still call back, or whoever waits for it would never continue.
    if (flagRaw) LoadCustomizationFlag(flagPointIndex, flagRaw->prefab, std::move(onLoaded));
    else onLoaded();
}

void ShipViewController::LoadCustomizationFlag(int flagPointIndex, const std::string& flagPrefab, Done onLoaded) {
    mShipConfig->AttachmentConfig.LoadCustomizationFlag(mLoader, flagPointIndex, flagPrefab, std::move(onLoaded));
}

void ShipViewController::LoadShipAnimation(Done onLoadedCallback) {
    // The file name contains the size class, so ships of the same class use the same animation
    // asset.
    const auto path = fmt::format("{}Anim{}.asset", GlobalDefine::SHIP_ANIM_PREFAB_PATH, EnumName(ShipSizeType()));
    mShipConfig->LoadShipAnimation(path, mLoader, std::move(onLoadedCallback));
}

void ShipViewController::InitializeShipScale(float shipScale) {
    // The factor is applied on top of the ship's own RemapScale, so ships keep their differences
    // in size, unlike in InitializeShipScaleWithMesh.
    if (mShipConfig) mShipConfig->InitializeShipScaleSize(mShipConfig->RemapScale * shipScale);
}

void ShipViewController::InitializeShipScaleWithMesh(float shipScale) {
    // Dividing by the mesh length along z brings each ship to length 25. A mesh of length 50 gets
    // scale 0.5, and with a shipScale of 2 it gets 1 and is 50 long. The mesh length must not be
    // zero.
    if (mShipConfig) mShipConfig->InitializeShipScaleSize(25 / mShipConfig->ShipMeshSize.z * shipScale);
}

// Takes the two ends of the ship from its centre, half the scaled length ahead and half behind,
// plus the scaled height. A mesh 30 long at scale 0.5 has a length of 15, so the ends lie 7.5 from
// the centre. Only the local scale of the first child is counted, not that of the objects above
// it.
ShipView::Hull ShipViewController::GetHull() const {
    const Vector3 size = mShipConfig->ShipMeshSize * mShipConfig->Owner().Child(0).LocalScale();
    const Vector3 place = mTrans->Position(), half = mTrans->Forward() * (size.z / 2);
    return {place + half, place - half, size.y};
}

SideDirection ShipViewController::GetTargetShipOnMySideDirection(const ShipViewController& targetShip) const {
    return mShipConfig->GetTargetShipOnMySideDirection(targetShip.mShipConfig->Trans());
}

Vector3 ShipViewController::GetRandomHitPoint(const ShipViewController& targetShip, AttackWeaponType weaponType) const {
    return mShipConfig->GetRandomHitPoint(*targetShip.mShipConfig, weaponType);
}

Vector3 ShipViewController::GetRandomSpecialHitPoint(const ShipViewController& targetShip,
                                                     AttackWeaponType weaponType) const {
    return mShipConfig->GetRandomSpecialHitPoint(*targetShip.mShipConfig, weaponType);
}

Vector3 ShipViewController::GetRandomMissingHitPoint(const ShipViewController& targetShip) const {
    return mShipConfig->GetRandomMissingHitPoint(*targetShip.mShipConfig);
}

WeaponControllerBase* ShipViewController::WeaponShoot(const WeaponShot& shot, WeaponControllerBase* shootWeapon) {
    using enum ShipAnimTypes;
    // Only the main gun moves the whole ship with an attack clip. Any side other than Right uses
    // the left clip, and the last argument asks for the previous clip to return afterwards.
    if (shot.weaponType == AttackWeaponType::WeaponMainGun)
        PlayAnimation(shot.targetSide == SideDirection::Right ? BIG_ATTACK_RIGHT : BIG_ATTACK_LEFT, 0, 0, true);
    return Weapons().WeaponShoot(shot, shootWeapon);
}

void ShipViewController::NotifyPlaneAttackComing(AntiAirTarget& airTarget) const {
    // A ship without anti-air guns ignores the plane.
    if (ShipAntiAirGunConfig* guns = mShipConfig->AttachmentConfig.AntiAirGunConfig) guns->OnAirTargetComing(airTarget);
}

// Null after Dispose, without a ShipConfig, or while the config has no player, so callers check
// the result.
ShipAnimationPlayer* ShipViewController::AnimationPlayer() const {
    if (!mShipConfig) return nullptr;
    return mShipConfig->ShipAnimationController;
}

bool ShipViewController::HasAnim(const std::string& stateName) const {
    return AnimationPlayer() && AnimationPlayer()->HasAnim(stateName);
}

void ShipViewController::PlayAnimation(ShipAnimTypes animType, float fadeTime, float startTime,
                                       bool playPreviousAnimAfterFinished) {
    // No index is passed, so types with several clips, such as DIE, get a random one at each call.
    PlayAnimation(ShipAnimationTypes::GetAnimTypeName(animType), fadeTime, startTime, playPreviousAnimAfterFinished);
}

void ShipViewController::PlayAnimation(const std::string& stateName, float fadeTime, float startTime,
                                       bool playPreviousAnimAfterFinished) {
    if (auto* player = AnimationPlayer()) player->Play(stateName, fadeTime, startTime, playPreviousAnimAfterFinished);
}

void ShipViewController::PlaySkillAnimation(const std::string& stateName, float fadeTime,
                                            bool playPreviousAnimAfterFinished, Done onAnimEnd) {
    // Without a player the end is reported at once, so a sequence that waits for the clip goes on.
    // onAnimEnd must therefore be callable.
    if (!AnimationPlayer()) return onAnimEnd();
    AnimationPlayer()->PlaySkillAnimation(stateName, fadeTime, playPreviousAnimAfterFinished, std::move(onAnimEnd));
}

void ShipViewController::PlayAvatarAnim(const std::string& stateName) {
    if (mShipConfig) mShipConfig->PlayAvatarAnim(stateName);
}

void ShipViewController::StopAnimation() {
    if (auto* player = AnimationPlayer()) player->Stop();
}

void ShipViewController::PlayShipDieAnim(bool isMoving, float fadeTime, float startTime) {
    PlayAnimation(isMoving ? ShipAnimTypes::DIE_MOVE : ShipAnimTypes::DIE, fadeTime, startTime, false);
}

// Ships with an avatar animation play their Death clip with a sound, and the others play a random
// sinking clip that depends on whether they were moving. Afterwards the ship's effects and
// anti-air guns are told, and the special effect is hidden and destroyed.
void ShipViewController::OnShipDie(bool isMoving) {
    if (mShipConfig->HaveAvatarAnim()) {
        Sounds::Instance().Play("avatar_death");
        PlayAvatarAnim("Death");
    } else {
        PlayShipDieAnim(isMoving, 0.2f, 0);
    }
    mShipConfig->OnShipDie();
    // The effect is destroyed in the callback, so its controller can finish hiding it first.
    // Without a controller HideSpecialEffect runs the callback at once, and the effect goes
    // immediately.
    if (SceneObject* effect = mSpecialEffect) HideSpecialEffect(Guard(effect, &SceneObject::Destroy));
    if (ShipAntiAirGunConfig* guns = mShipConfig->AttachmentConfig.AntiAirGunConfig) guns->OnSetHostShipAlive(false);
}

// Tells the ship's effects and anti-air guns that it lives again. The special effect is not
// created here; it needs a new call of SetSpecialEffect.
void ShipViewController::OnShipRevive() {
    PlayAvatarAnim("Revive");
    mShipConfig->OnShipRevive();
    if (ShipAntiAirGunConfig* guns = mShipConfig->AttachmentConfig.AntiAirGunConfig) guns->OnSetHostShipAlive(true);
}

void ShipViewController::OnSummonObject(int summonerIndex, Done onSummonCallback, Done onStartNextCallback) const {
    if (auto* summons = mTrans->GetComponent<SummonAnimController>())
        return summons->StartSummon(summonerIndex, std::move(onSummonCallback), std::move(onStartNextCallback));
    // Without a summon animation there is nothing to wait for, so both callbacks run at once, in
    // the order in which they are passed: the summon first, then the start of the next.
    onSummonCallback();
    onStartNextCallback();
}

void ShipViewController::OnShipShieldModified(float currentShield) {
    // The small limit treats rounding remains as an empty shield. The null callback is allowed
    // only because HaveShieldBasedSpecialEffect has shown that a controller exists, so
    // HideSpecialEffect won't call it itself.
    if (currentShield <= 0.001f && HaveShieldBasedSpecialEffect()) HideSpecialEffect(nullptr);
}

void ShipViewController::SetSpecialEffect(SceneObject& effect) {
    EffectObjControllerBase* const former = mEffectObjControllerBase;
    // The former shield effect must be released and despawned before mSpecialEffect is
    // overwritten, since that is the reference used to return it. On the first call former is
    // null, the cast gives null and this step is skipped.
    if (auto* shield = dynamic_cast<HuoQiShiHuDunEffectObjController*>(former)) {
        shield->Release();
        PooledEffects::Despawn(mSpecialEffect);
    }
    mSpecialEffect = &effect;
    // An effect may have no controller. Then setting a value and showing it do nothing, and hiding
    // it only runs the callback.
    mEffectObjControllerBase = effect.GetComponent<EffectObjControllerBase>();
    if (mEffectObjControllerBase) mEffectObjControllerBase->SetEffectObj(effect);
}

void ShipViewController::SetSpecialEffectValue(int curCount, int maxValue) {
    if (mEffectObjControllerBase) mEffectObjControllerBase->SetSpecialEffectValue(curCount, maxValue);
}

void ShipViewController::ShowSpecialEffect() {
    if (mEffectObjControllerBase) mEffectObjControllerBase->ShowSpecialEffect();
}

void ShipViewController::HideSpecialEffect(Done callback) {
    // Without a controller the callback is called right here, so it must not be null in that case.
    mEffectObjControllerBase ? mEffectObjControllerBase->HideSpecialEffect(std::move(callback)) : callback();
}

bool ShipViewController::HaveShieldBasedSpecialEffect() const {
    const EffectObjControllerBase* const controller = mEffectObjControllerBase;
    // The cast gives null both without a controller and for one of another type, so each of these
    // cases returns false.
    const auto* shield = dynamic_cast<const HuoQiShiHuDunEffectObjController*>(controller);
    return shield && shield->IsShieldBased;
}
