// The steps that the shots of all weapons share.
#pragma once

#include "base/log.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/weapons/weapon_controller.h"

// Null, with an error in the log, for an asset of another kind.
template <class Config>
const Config* ConfigAs(const DataAsset* asset, const char* kind) {
    const auto* config = dynamic_cast<const Config*>(asset);
    if (!config) LogError("It is not a {} ! {}", kind, asset ? asset->name : "");
    return config;
}

// Calls fire(number, exit, bullet) for each exit of the gun for which the shot has a bullet left.
template <class Fire>
void ForEachExit(const GunController& gun, int bulletInfoStartIdx, const WeaponShot& shot, Fire fire) {
    for (size_t i = 0; i < gun.BulletSpawnPositions.size() && bulletInfoStartIdx + i < shot.bullets.size(); ++i)
        if (SceneObject* exit = gun.BulletSpawnPositions[i]) fire(i, *exit, shot.bullets[bulletInfoStartIdx + i]);
}

// For a bullet that leaves later than its shot began: the target has sailed on.
BulletInfo AimedAhead(BulletInfo bullet, const AttackEffectConfigBase& effects, float delay);

// What to call when a projectile arrives: it bursts or splashes, the rules hear of it, and then `onLanded`. It is
// called at once for a projectile that cannot be shown, so that a missing asset costs no hit.
Callback<void()> Landing(const AttackEffectConfigBase& effects, const BulletInfo& bullet, Component* projectile,
                         Callback<void()> onLanded);

// The flash moves with the barrels.
void FlashMuzzle(const std::string& path, SceneObject* muzzle);
void FlashMuzzleAsync(const std::string& path, SceneObject* muzzle);

// Within the call, or after so much game time.
void NowOrAfter(float seconds, Callback<void()> call, float shortestWait = 0.0001f);
