// Functions that the shots of all weapons use.
#pragma once

#include "base/log.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/weapons/weapon_controller.h"

// Returns null and logs an error if the asset is of another type.
template <class Config>
const Config* ConfigAs(const DataAsset* asset, const char* kind) {
    const auto* config = dynamic_cast<const Config*>(asset);
    if (!config) LogError("It is not a {} ! {}", kind, asset ? asset->name : "");
    return config;
}

// Calls fire(index, muzzle, bullet) for each muzzle of the gun, until the shot has no bullets left.
template <class Fire>
void ForEachExit(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot, Fire fire) {
    for (size_t i = 0; i < gun.BulletSpawnPositions.size() && bulletInfoStartIdx + i < shot.bullets.size(); ++i)
        if (SceneObject* exit = gun.BulletSpawnPositions[i]) fire(i, *exit, shot.bullets[bulletInfoStartIdx + i]);
}

// Moves the bullet's target point by the distance that the fleets sail during the delay.
BulletInfo AimedAhead(BulletInfo bullet, const AttackEffectConfigBase& effects, float delay);

// Returns the callback for the projectile's arrival: it shows the hit or splash, notifies the rules, then calls
// `onLanded`. Call it at once if the projectile cannot be shown, so that a missing asset doesn't lose a hit.
Callback<void()> Landing(const AttackEffectConfigBase& effects, const BulletInfo& bullet, Component* projectile,
                         Callback<void()> onLanded);

void FlashMuzzle(const std::string& path, SceneObject* muzzle);
void FlashMuzzleAsync(const std::string& path, SceneObject* muzzle);

// Calls at once if `seconds` of game time don't exceed shortestWait.
void NowOrAfter(float seconds, Callback<void()> call, float shortestWait = 0.0001f);
