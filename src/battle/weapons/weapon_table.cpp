/*
 * Registers the weapon and effect components under their names with the shared TextTypes, which
 * connects a name in text with the class to create.
 */
#include "battle/weapons/weapon_table.h"

#include "battle/weapons/air_plane_instance_controller.h"
#include "battle/weapons/anti_air_guns.h"
#include "battle/weapons/bombs.h"
#include "battle/weapons/launchers.h"
#include "battle/weapons/ship_weapon_config.h"
#include "battle/weapons/skill_effect_trigger.h"
#include "battle/weapons/special_effects.h"
#include "battle/weapons/torpedo_controller.h"

// Each string repeats its class name, and text that refers to a component depends on it, so
// renaming a class here means changing that text too. GunController, TorpedoController and both
// effect object controllers are also registered by a GATHERED block in their own source file; keep
// the names equal in both places. SummonAnimController has only its GATHERED block.
void AddWeaponComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<AirPlaneInstanceController>("AirPlaneInstanceController");
    types.AddComponent<AirPlaneLauncher>("AirPlaneLauncher");
    types.AddComponent<BeamController>("BeamController");
    types.AddComponent<BombController>("BombController");
    types.AddComponent<BulletController>("BulletController");
    types.AddComponent<DropAndForwardBombController>("DropAndForwardBombController");
    types.AddComponent<EffectObjControllerBase>("EffectObjControllerBase");
    types.AddComponent<EffectSound>("EffectSound");
    types.AddComponent<GunController>("GunController");
    types.AddComponent<HuoQiShiHuDunEffectObjController>("HuoQiShiHuDunEffectObjController");
    types.AddComponent<LaserGunController>("LaserGunController");
    types.AddComponent<MissileController>("MissileController");
    types.AddComponent<MissileGunController>("MissileGunController");
    types.AddComponent<ShipAntiAirGunConfig>("ShipAntiAirGunConfig");
    types.AddComponent<SkillEffectControllerBase>("SkillEffectControllerBase");
    types.AddComponent<SkillEffectTriggerBase>("SkillEffectTriggerBase");
    types.AddComponent<TorpedoController>("TorpedoController");
    types.AddComponent<TorpedoLauncherController>("TorpedoLauncherController");
    types.AddComponent<WeaponLoader>("WeaponLoader");
}
