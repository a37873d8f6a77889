/*
 * Loads the weapon models of a ship onto their mounts, then aims, fires and skins them.
 * ShipWeaponConfig picks entries of its list by weapon type and turns the target's side into an
 * attack side; the chosen WeaponConfig passes the call on to its controllers for that side. Until
 * a model arrives, its slot holds null and the counters leave it out, so calls made during loading
 * reach only the weapons mounted so far. Work that takes time reports back through callbacks,
 * joined in a Batch where several weapons share one.
 */
#include "battle/weapons/ship_weapon_config.h"

#include "base/gathered.h"
#include "battle/rules/batch.h"
#include "battle/ships/ship_layers.h"
#include "battle/weapons/shot_steps.h"
#include "engine/scene/object_tools.h"
#include "framework/assets/asset_load_kit.h"

namespace {

bool IsAmong(AttackWeaponType weapon, const WeaponTypes& types) {
    return std::ranges::find(types, weapon) != types.end();
}

}  // namespace

void WeaponConfig::LoadWeapon(AssetLoadKit& loader, Callback<void()> onLoaded) {
    if (!RootNode) return onLoaded();
    // Slots keep the index of their mount because models can arrive in any order. Clearing the
    // counters along with them keeps a repeated load from counting weapons twice.
    mWeaponControllers.assign(WeaponPostions.size(), nullptr);
    mBulletsNumbers = mWeaponControllerNumbers = {};
    Batch models;
    for (size_t slot = 0; slot < WeaponPostions.size(); ++slot) {
        if (!WeaponPostions[slot]) continue;
        std::string path = WeaponPrefabPath;
        auto side = WeaponAttackSide::BothSide;
        int modelIndex = 0;
        if (auto* marker = WeaponPostions[slot]->GetComponent<WeaponLoader>()) {
            // The marker's index counts only together with a prefab of its own. A mount that uses
            // the prefab of the type keeps index 0, although WeaponIndex defaults to 1. The side
            // applies in both cases.
            if (!marker->WeaponPrefabPath.empty()) path = marker->WeaponPrefabPath, modelIndex = marker->WeaponIndex;
            side = marker->WeaponSide;
            marker->Owner().DestroyComponent(*marker);
        }
        // The callback holds a Ref to the config and checks it itself, because done() must run
        // even if the load failed or the config is gone. Otherwise the batch would keep waiting
        // for this model.
        loader.LoadGameObject(GetPathWithoutExt(path),
                              Unguarded([=, config = Ref(this), done = models.Join()](SceneObject* model) {
                                  // A model that arrives when its config or mount is gone has no
                                  // place on the ship, so it is destroyed.
                                  if (model && config && config->WeaponPostions[slot])
                                      config->Mount(slot, *model, side, modelIndex);
                                  else if (model) model->Destroy();
                                  done();
                              }));
    }
    models.Then(std::move(onLoaded));
}

void WeaponConfig::Mount(size_t slot, SceneObject& model, WeaponAttackSide side, int modelIndex) {
    model.SetParent(WeaponPostions[slot], KeepPlace::Local);
    SetLayerRecursively(model, ShipLayers::SHIP_OBJECT_NO_REFLECTION);
    auto* weapon = model.GetComponent<WeaponControllerBase>();
    // A model without a controller stays on its mount, but its slot remains null, so it is neither
    // counted nor aimed nor fired.
    if (!weapon) return;
    weapon->WeaponType = WeaponType;
    weapon->WeaponSide = side;
    weapon->WeaponPrefabTypeIndex = modelIndex;
    mWeaponControllers[slot] = weapon;
    // The counters are indexed by attack side. A weapon for both sides counts in all three, a
    // one-sided weapon only in its own. With a BothSide weapon of 3 bullets and a LeftSide weapon
    // of 2, the left has 5 bullets, the right 3 and BothSide 3.
    for (size_t counted = 0; counted < mBulletsNumbers.size(); ++counted) {
        if (side != WeaponAttackSide::BothSide && side != static_cast<WeaponAttackSide>(counted)) continue;
        mBulletsNumbers[counted] += weapon->BulletCount();
        ++mWeaponControllerNumbers[counted];
    }
}

// Filters the controllers anew on each call and keeps them in mount order. That order decides
// which weapon gets which bullets, which one fires next and how muzzle flashes ripple.
std::vector<WeaponControllerBase*> WeaponConfig::WeaponsOn(WeaponAttackSide side) const {
    std::vector<WeaponControllerBase*> weapons;
    for (WeaponControllerBase* weapon : mWeaponControllers)
        if (weapon && weapon->CheckAttackWeaponSide(side)) weapons.push_back(weapon);
    return weapons;
}

WeaponControllerBase* WeaponConfig::GetFirstWeapon(WeaponAttackSide side) const {
    const auto weapons = WeaponsOn(side);
    return weapons.empty() ? nullptr : weapons[0];
}

void WeaponConfig::AimTarget(WeaponAttackSide side, const SceneObject& target, float time) const {
    for (WeaponControllerBase* weapon : WeaponsOn(side)) weapon->AimToTarget(target, time);
}

void WeaponConfig::AimToTargetPosition(WeaponAttackSide side, const Vector3& targetPos, float time, float pitch,
                                       Ease ease) const {
    for (WeaponControllerBase* weapon : WeaponsOn(side)) weapon->AimToTargetPosition(targetPos, time, pitch, ease);
}

// Deals the shot's bullets out to the weapons of the side in mount order and reports the end once,
// after the weapons that fired have finished. With no weapon on the side it reports at once, so
// the caller isn't left waiting.
void WeaponConfig::ShootAll(const WeaponShot& shot, WeaponAttackSide side) const {
    if (GetGunControllerNumber(side) == 0) return shot.onAttackFinished();
    Batch firing;
    // Index of the first bullet for the next weapon. With three weapons of 2 bullets and a shot of
    // 4, the first starts at 0 and the second at 2; then the index is 4 and the third doesn't
    // fire. With 5 bullets the third would start at 4 and have a single one.
    int first = 0;
    for (WeaponControllerBase* weapon : WeaponsOn(side)) {
        weapon->Shoot(first, shot, firing.Join());
        first += weapon->BulletCount();
        if (first >= std::ssize(shot.bullets)) break;
    }
    firing.Then(shot.onAttackFinished);
}

// Every call reads the shot's bullets from index 0 and passes on onAttackFinished, so the callback
// reports the end of this weapon's fire, not of the whole sequence.
WeaponControllerBase* WeaponConfig::ShootOneByOne(const WeaponShot& shot, WeaponAttackSide side,
                                                  WeaponControllerBase* shootWeapon) const {
    const auto weapons = WeaponsOn(side);
    if (GetGunControllerNumber(side) == 0 || weapons.empty()) {
        shot.onAttackFinished();
        return nullptr;
    }
    if (!shootWeapon) shootWeapon = weapons[0];
    const auto found = std::ranges::find(weapons, shootWeapon);
    shootWeapon->Shoot(0, shot, shot.onAttackFinished);
    // The distance to the end covers two cases: it is 1 for the last weapon and 0 for one that
    // isn't on this side, and both return null. With three weapons, firing the one at index 1
    // gives 3 - 1 = 2, so the one at index 2 is next.
    return weapons.end() - found > 1 ? found[1] : nullptr;
}

void WeaponConfig::TryPlayWeaponAnim(const std::string& animState, WeaponAttackSide side,
                                     Callback<void()> onFinished) const {
    Batch playing;
    for (WeaponControllerBase* weapon : WeaponsOn(side)) weapon->PlayWeaponAnim(animState, playing.Join());
    playing.Then(std::move(onFinished));
}

// Spreads the flashes of the side over time without firing. The delayed call captures its own copy
// of the ripple, because the reference may be invalid by the time it runs.
void WeaponConfig::PlayMuzzleEffectOnly(WeaponAttackSide side, const MuzzleRipple& ripple) const {
    auto weapons = WeaponsOn(side);
    if (!ripple.playOrder) std::ranges::reverse(weapons);
    int step = 0;
    for (WeaponControllerBase* weapon : weapons) {
        if (ripple.Shows(step))
            NowOrAfter(ripple.DelayOf(step), Guard(weapon, [=] { weapon->PlayMuzzleEffectOnly(ripple); }));
        // Weapons that aren't shown also advance the step, so the others keep their place in the
        // ripple. Two weapons with 2 effects each start at steps 0 and 2.
        step += weapon->GetPlayMuzzleEffectCount();
    }
}

// Any direction other than left or right becomes BothSide.
WeaponAttackSide ShipWeaponConfig::TargetSideToAttackSide(SideDirection targetSide) {
    if (targetSide == SideDirection::Left) return WeaponAttackSide::LeftSide;
    return targetSide == SideDirection::Right ? WeaponAttackSide::RightSide : WeaponAttackSide::BothSide;
}

// The pointer leads into ConfigList, so it is valid only until the list changes.
const WeaponConfig* ShipWeaponConfig::FirstOfType(AttackWeaponType weapon) const {
    const auto found = std::ranges::find(ConfigList, weapon, &WeaponConfig::WeaponType);
    return found == ConfigList.end() ? nullptr : &*found;
}

void ShipWeaponConfig::LoadWeapon(AssetLoadKit& loader, Callback<void()> onLoaded) {
    Batch loading;
    for (WeaponConfig& config : ConfigList) config.LoadWeapon(loader, loading.Join());
    loading.Then(std::move(onLoaded));
}

// Lists the weapons of all entries and sides, in list order and then mount order, without the
// empty slots.
std::vector<WeaponControllerBase*> ShipWeaponConfig::AllWeapons() const {
    std::vector<WeaponControllerBase*> weapons;
    for (const WeaponConfig& config : ConfigList)
        for (WeaponControllerBase* weapon : config.WeaponControllers())
            if (weapon) weapons.push_back(weapon);
    return weapons;
}

const WeaponConfig::Controllers& ShipWeaponConfig::GetWeaponControllers(AttackWeaponType weapon) const {
    // Returned by reference for a type that the ship lacks, so it has to outlive the call.
    static const WeaponConfig::Controllers kNone;
    const WeaponConfig* config = FirstOfType(weapon);
    return config ? config->WeaponControllers() : kNone;
}

int ShipWeaponConfig::GetWeaponGunCount(AttackWeaponType weapon, WeaponAttackSide side) const {
    const WeaponConfig* config = FirstOfType(weapon);
    return config ? config->GetGunControllerNumber(side) : 0;
}

int ShipWeaponConfig::GetWeaponBulletCount(AttackWeaponType weapon, WeaponAttackSide side) const {
    const WeaponConfig* config = FirstOfType(weapon);
    return config ? config->GetBulletsNumber(side) : 0;
}

WeaponControllerBase* ShipWeaponConfig::GetFirstWeapon(AttackWeaponType weapon, SideDirection targetSide) const {
    const WeaponConfig* config = FirstOfType(weapon);
    return config ? config->GetFirstWeapon(TargetSideToAttackSide(targetSide)) : nullptr;
}

// Turns the weapons of every entry of this type, whereas WeaponShoot uses only the first entry.
void ShipWeaponConfig::AimTarget(const SceneObject& target, float time, SideDirection targetSide,
                                 AttackWeaponType weaponType) const {
    for (const WeaponConfig& config : ConfigList)
        if (config.WeaponType == weaponType) config.AimTarget(TargetSideToAttackSide(targetSide), target, time);
}

void ShipWeaponConfig::AimToTargetPosition(const Vector3& targetPos, float time, SideDirection targetSide, float pitch,
                                           Ease pitchEaseType, const WeaponTypes& weaponTypes) const {
    for (const WeaponConfig& config : ConfigList)
        if (weaponTypes.empty() || IsAmong(config.WeaponType, weaponTypes))
            config.AimToTargetPosition(TargetSideToAttackSide(targetSide), targetPos, time, pitch, pitchEaseType);
}

void ShipWeaponConfig::ResetGunRotation(float time) const {
    for (WeaponControllerBase* weapon : AllWeapons()) weapon->ResetGunRotation(time);
}

WeaponControllerBase* ShipWeaponConfig::WeaponShoot(const WeaponShot& shot, WeaponControllerBase* shootWeapon) const {
    const WeaponConfig* config = FirstOfType(shot.weaponType);
    const WeaponAttackSide side = TargetSideToAttackSide(shot.targetSide);
    if (config && shootWeapon) return config->ShootOneByOne(shot, side, shootWeapon);
    // A ship without this weapon type still reports the end of the attack, even if the caller
    // passed a shootWeapon.
    config ? config->ShootAll(shot, side) : shot.onAttackFinished();
    return nullptr;
}

void ShipWeaponConfig::TryPlayWeaponAnim(AttackWeaponType weapon, const std::string& animState,
                                         SideDirection targetSide, Callback<void()> onAnimFinished) const {
    Batch playing;
    for (const WeaponConfig& config : ConfigList)
        if (config.WeaponType == weapon)
            config.TryPlayWeaponAnim(animState, TargetSideToAttackSide(targetSide), playing.Join());
    playing.Then(std::move(onAnimFinished));
}

void ShipWeaponConfig::PlayMuzzleEffectOnly(SideDirection targetSide, const MuzzleRipple& ripple,
                                            const WeaponTypes& weaponTypes) const {
    for (const WeaponConfig& config : ConfigList)
        if (IsAmong(config.WeaponType, weaponTypes))
            config.PlayMuzzleEffectOnly(TargetSideToAttackSide(targetSide), ripple);
}

// The types aren't filtered here: each weapon receives the list along with the duration.
void ShipWeaponConfig::OnCloseUpEffectStart(float effectDuration, const WeaponTypes& weaponTypes) const {
    for (WeaponControllerBase* weapon : AllWeapons()) weapon->OnCloseUpEffectStart(effectDuration, weaponTypes);
}

void ShipWeaponConfig::OnCloseUpEffectEnd() const {
    for (WeaponControllerBase* weapon : AllWeapons()) weapon->OnCloseUpEffectEnd();
}

void ShipWeaponConfig::ApplyShipPaint(int tillingIndex, const ShipPaintConfig* paintConfig,
                                      ShipMaterialMap* matList) const {
    for (WeaponControllerBase* weapon : AllWeapons())
        weapon->ShipPaintTillingConfig.ApplyPaintConfig(tillingIndex, paintConfig, matList);
}

// Pairs the skin's entries with ConfigList by position, not by weapon type, so both lists must
// have the same order. Surplus entries on either side are ignored.
void ShipWeaponConfig::ApplyShipCustomSkin(const ShipCustomSkinConfigAsset& skin) const {
    for (size_t i = 0; i < std::min(ConfigList.size(), skin.ShipWeaponsSkin.size()); ++i) {
        const std::vector<MaterialPtr>& materials = skin.ShipWeaponsSkin[i].MaterialsList;
        // The prefab index set in Mount selects the material. With two materials, index 1 takes
        // the second, while a weapon with index 2 keeps its look. A negative index becomes a huge
        // number in the cast and is skipped too.
        for (WeaponControllerBase* weapon : ConfigList[i].WeaponControllers())
            if (weapon && static_cast<size_t>(weapon->WeaponPrefabTypeIndex) < materials.size())
                weapon->ShipPaintTillingConfig.ApplyCustomSkinConfig(materials[weapon->WeaponPrefabTypeIndex]);
    }
}

GATHERED(TextTypes& types) { types.AddComponent<WeaponLoader>("WeaponLoader"); }
