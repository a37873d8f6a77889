/*
 * Shows the visual effects of a ship's skill. StartPlayEffect chooses the place: target ships, the
 * caster or a team's group go through SpawnEffect, and other position types go to
 * PlayCustomEffect, which the two classes below fill with charges, hits and projectiles. These
 * match their configs with weapons and slots by index. Much of the work runs in delayed calls, so
 * the lambdas copy their settings and are guarded by an object they depend on.
 */
#include "battle/weapons/skill_effects.h"

#include "base/trimmed.h"
#include "battle/weapons/pooled_effects.h"
#include "battle/weapons/shot_steps.h"
#include "engine/audio/sound_group.h"
#include "engine/motion/object_tweens.h"

namespace {

constexpr float kShortestEffectDelay = 0.01f;
constexpr float kFarBeyond = 500;

void PlayNamedSound(const std::string& name) {
    if (!IsBlank(name)) Sounds::Instance().Play(name);
}

// Lets callers walk lists of different lengths with one index: a missing entry and a null entry
// both come back as null.
template <class T>
T* EntryOrNull(const std::vector<Ref<T>>& list, size_t index) {
    if (index >= list.size()) return nullptr;
    return list[index];
}

}  // namespace

// Empty paths mean that the skill has no such effect and are skipped. Without a pool manager
// nothing is preloaded.
void SkillEffectConfigBase::PreloadEffect() const {
    GamePoolManager* const pools = GamePoolManager::Instance();
    for (const std::string& path :
         {SkillChargeEffectPrefabPathWithoutExt(), SkillEffectPrefabPathWithoutExt(),
          SkillHitShipEffectPrefabPathWithoutExt(), SkillHitWaterEffectPrefabPathWithoutExt()})
        if (pools && !path.empty()) pools->PreloadEffectPrefab(path, nullptr);
}

void SkillEffectConfigBase::StartPlayEffect(const SkillEffectCast& cast) const {
    const std::string path = SkillEffectPrefabPathWithoutExt();
    switch (EffectPositionType) {
        case EffectSpawnPositionType::Target:
            for (const ShipConfig* ship : cast.aliveTargetShipsOnSlots)
                if (ship) SpawnEffect(path, &ship->Trans(), nullptr);
            return;
        case EffectSpawnPositionType::Self:
            // Self is the one case that passes a ship view, so only here can SpawnEffect hand the
            // effect over to the ship.
            if (cast.skillCaster) SpawnEffect(path, &cast.skillCaster->Trans(), cast.shipView);
            return;
        case EffectSpawnPositionType::TargetTeam: return SpawnEffect(path, cast.targetGroup, nullptr);
        case EffectSpawnPositionType::SelfTeam: return SpawnEffect(path, cast.selfGroup, nullptr);
        default:
            // The cast is captured by value because the caller's object may be gone when the delay
            // ends.
            NowOrAfter(EffectDelayTime, Guard(this, [this, cast] { PlayCustomEffect(cast); }), kShortestEffectDelay);
    }
}

void SkillEffectConfigBase::SpawnEffect(const std::string& effectPath, SceneObject* targetTrans,
                                        ShipViewController* shipView) const {
    if (!targetTrans) return;
    // Copies the path and the end time instead of capturing the config, so the delayed spawn needs
    // only the target object, which Guard watches.
    const auto spawn = [=, endTime = EffectEndTime, view = Ref(shipView)] {
        SceneObject* effect =
            PooledEffects::Spawn(effectPath, targetTrans->Position(), targetTrans->Rotation(), targetTrans);
        // A negative EffectEndTime means that no despawn is scheduled; such a lasting effect is
        // handed to the ship view, if there is one. With 0 or more, the view never learns of the
        // effect.
        if (effect && endTime >= 0) PooledEffects::Despawn(effect, endTime);
        else if (effect && view) view->SetSpecialEffect(*effect);
    };
    NowOrAfter(EffectDelayTime, Guard(targetTrans, spawn), kShortestEffectDelay);
}

// --- Effects on each slot

SceneObject* SkillEffectMultiEffectOnTarget::FindNode(SceneObject* root, const std::string& path,
                                                      SceneObject* defaultIfNull) {
    // A blank path is a valid way to ask for the default and logs nothing, unlike a path that
    // isn't found.
    if (!root || IsBlank(path)) return defaultIfNull;
    SceneObject* const node = root->FindChild(path);
    if (!node) LogError("Effect spawn node not found! {}", path);
    return node ? node : defaultIfNull;
}

void SkillEffectMultiEffectOnTarget::PlayCustomEffect(const SkillEffectCast& cast) const {
    for (size_t i = 0; i < WeaponConfigs.size(); ++i) {
        WeaponControllerBase* const weapon = EntryOrNull(cast.weapons, i);
        if (!weapon) continue;
        // The node is looked up when the charge starts, not now. The weapon's own object is the
        // default, so the result is never null here.
        const auto charge = [weapon, nodePath = WeaponConfigs[i].ChargeEffectNodePath,
                             path = SkillChargeEffectPrefabPathWithoutExt()] {
            SceneObject* const node = FindNode(&weapon->Owner(), nodePath, &weapon->Owner());
            PooledEffects::Spawn(path, node->Position(), node->Rotation(), node);
        };
        DelayedCall(WeaponConfigs[i].ChargeBeginTime, Guard(weapon, charge));
    }

    for (size_t slot = 0; slot < cast.aliveTargetShipsOnSlots.size(); ++slot) {
        const ShipConfig* const ship = cast.aliveTargetShipsOnSlots[slot];
        // A living ship takes precedence over its slot. An empty slot is shown as hit only with
        // AttackEmptySpot, and only if a point exists for it.
        SceneObject* const target = ship              ? &ship->Trans()
                                    : AttackEmptySpot ? EntryOrNull(cast.allShipPoints, slot)
                                                      : nullptr;
        if (!target) continue;
        const auto showAfter = [target](float seconds, const std::string& path) {
            DelayedCall(seconds, Guard(target, [target, path] { PooledEffects::Spawn(path, target->Position()); }));
        };
        // Slots beyond the list reuse its last entry: with two configs, slots 0, 1 and 2 use
        // entries 0, 1 and 1. The check for an empty list must come first, since size() - 1 would
        // wrap around to a huge index.
        const HitConfig times = HitConfigs.empty() ? HitConfig() : HitConfigs[std::min(slot, HitConfigs.size() - 1)];
        // Both delays count from this moment, so the hit doesn't wait for the attack effect.
        showAfter(times.AttackEffectDelayTime, SkillEffectPrefabPathWithoutExt());
        showAfter(times.HitEffectDelayTime,
                  ship ? SkillHitShipEffectPrefabPathWithoutExt() : SkillHitWaterEffectPrefabPathWithoutExt());
    }
}

// --- Each gun fires at the slot with its index

void SkillEffectMultiShoot::PlayCustomEffect(const SkillEffectCast& cast) const {
    // Without the empty slots, the list gives charging guns a ship to face. For slots {null, A,
    // null, B} it is {A, B}: gun 0 faces A while it charges, but still fires at slot 0.
    auto validTargets = cast.aliveTargetShipsOnSlots;
    std::erase(validTargets, nullptr);
    for (size_t i = 0; i < ShootConfigs.size(); ++i)
        ShootToTargetPosition(ShootConfigs[i], EntryOrNull(cast.weapons, i), EntryOrNull(cast.allShipPoints, i),
                              EntryOrNull(cast.aliveTargetShipsOnSlots, i), cast.hitSide, EntryOrNull(validTargets, i));
}

void SkillEffectMultiShoot::ShootToTargetPosition(const ShootConfig& shootConfig, WeaponControllerBase* weapon,
                                                  SceneObject* targetPos, ShipConfig* targetShip, int hitSide,
                                                  ShipConfig* validTargetShip) const {
    // The cast gives null for a missing weapon and for one that isn't a gun. Such a weapon, or a
    // gun without muzzles, neither charges nor fires.
    const auto* gun = dynamic_cast<GunController*>(weapon);
    const Ref<SceneObject> muzzle = gun ? gun->MuzzleAt(0) : nullptr;
    if (!muzzle) return;
    // Guard covers only the config here, so the muzzle has to be checked again after the delay.
    const auto charge = [this, muzzle, faced = Ref(validTargetShip)] {
        if (!muzzle) return;
        SceneObject* const effect = PooledEffects::Spawn(SkillChargeEffectPrefabPathWithoutExt(), muzzle->Position(),
                                                         muzzle->Rotation(), muzzle->Parent());
        if (effect && IsChargingToTarget && faced) effect->LookAt(faced->Trans().Position());
        PlayNamedSound(SkillChargeSound);
    };
    const auto fire = [=, this, slot = Ref(targetPos), ship = Ref(targetShip)] {
        if (muzzle) ShootProjectile(shootConfig, *muzzle, slot, ship, hitSide);
    };
    DelayedCall(shootConfig.ChargeBeginTime, Guard(this, charge));
    // The shot's delay starts with the charge: a ChargeBeginTime of 0.5 and a ShootDelayTime of 1
    // fire the gun at 1.5 seconds.
    DelayedCall(shootConfig.ChargeBeginTime + shootConfig.ShootDelayTime, Guard(this, fire));
}

void SkillEffectMultiShoot::ShootProjectile(const ShootConfig& shootConfig, const SceneObject& spawnPoint,
                                            const SceneObject* targetPosition, ShipConfig* targetShip,
                                            int hitSide) const {
    const Vector3 start = spawnPoint.Position();
    SceneObject* const projectile =
        PooledEffects::Spawn(SkillEffectPrefabPathWithoutExt(), start, spawnPoint.Rotation());
    PlayNamedSound(SkillEffectSound);
    if (!projectile) return;

    // The destination is fixed at launch, in this order: the ship, the slot, or a point far along
    // the line to the slot if shots pass through empty spots. With neither ship nor slot, the shot
    // flies straight out of the muzzle. From (0, 0, 0) past an empty slot at (0, 0, 100) it goes
    // to (0, 0, 500).
    Vector3 destination = start + spawnPoint.Forward() * kFarBeyond;
    if (targetShip) destination = targetShip->Trans().Position();
    else if (targetPosition && !IsGoThroughEmptySpot) destination = targetPosition->Position();
    else if (targetPosition)
        destination = start + Normalized(Flattened(targetPosition->Position() - start)) * kFarBeyond;
    projectile->LookAt(destination);

    // hitsShip remembers the choice made at launch. If the ship is gone on arrival, its hit effect
    // and sound still play and only its animation is left out.
    const auto arrive = [=, this, flown = Ref(projectile), hitsShip = targetShip != nullptr, ship = Ref(targetShip)] {
        if (!flown) return;
        if (hitsShip) {
            PooledEffects::Spawn(SkillHitShipEffectPrefabPathWithoutExt(), destination);
            if (ship && ship->ShipAnimationController)
                ship->ShipAnimationController->Play(hitSide == 0 ? AnimWhenHitShipLeft : AnimWhenHitShipRight, 0, 0,
                                                    true);
            PlayNamedSound(SkillHitShipSound);
        } else if (!IsGoThroughEmptySpot) {
            PooledEffects::Spawn(SkillHitWaterEffectPrefabPathWithoutExt(), destination);
            PlayNamedSound(SkillHitWaterSound);
        }
        PooledEffects::Despawn(flown);
    };
    // A speed of zero or less gives a flight of 0 seconds instead of a division by zero. A
    // distance of 100 at speed 50 takes 2 seconds, and linear easing keeps that speed constant.
    const float seconds = shootConfig.ShootSpeed > 0 ? glm::distance(start, destination) / shootConfig.ShootSpeed : 0;
    TweenPosition(*projectile, destination, seconds).SetEase(Ease::Linear).OnComplete(Guard(this, arrive));
}
