/*
 * Makes the concrete attack, combat item, direct damage and shared effect configs known to the
 * text asset system, each under its own type name.
 */
#include "battle/data/attack_effect_configs.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

// AttackEffectConfigBase has no entry, while CombatItemAttackConfigBase, which adds no fields to
// it, is registered as a type.
GATHERED(TextTypes& types) {
    types.AddRecord<AirPlaneAttackEffectConfig>("AirPlaneAttackEffectConfig");
    types.AddRecord<CombatItemAirPlaneAttackEffectConfig>("CombatItemAirPlaneAttackEffectConfig");
    types.AddRecord<CombatItemAttackConfigBase>("CombatItemAttackConfigBase");
    types.AddRecord<CombatItemMissileAttackEffectConfig>("CombatItemMissileAttackEffectConfig");
    types.AddRecord<CommonEffectConfig>("CommonEffectConfig");
    types.AddRecord<DirectlyDamageConfig>("DirectlyDamageConfig");
    types.AddRecord<GunAttackEffectConfig>("GunAttackEffectConfig");
    types.AddRecord<LaserAttackEffectConfig>("LaserAttackEffectConfig");
    types.AddRecord<MissileAttackEffectConfig>("MissileAttackEffectConfig");
    types.AddRecord<TorpedoAttackEffectConfig>("TorpedoAttackEffectConfig");
}
