#include "battle/battle_table.h"

#include "battle/data/attack_effect_configs.h"
#include "battle/data/local_level_configs.h"
#include "battle/data/opera_configs.h"
#include "battle/data/projectile_move_configs.h"
#include "battle/data/skill_effect_configs.h"
#include "battle/skills/battle_strategy_config.h"
#include "engine/scene/prefab.h"

void AddBattleRecords() {
    TextTypes& types = TextTypes::Instance();
    types.AddRecord<GunAttackEffectConfig>("GunAttackEffectConfig");
    types.AddRecord<TorpedoAttackEffectConfig>("TorpedoAttackEffectConfig");
    types.AddRecord<MissileAttackEffectConfig>("MissileAttackEffectConfig");
    types.AddRecord<LaserAttackEffectConfig>("LaserAttackEffectConfig");
    types.AddRecord<AirPlaneAttackEffectConfig>("AirPlaneAttackEffectConfig");
    types.AddRecord<CombatItemAttackConfigBase>("CombatItemAttackConfigBase");
    types.AddRecord<CombatItemAirPlaneAttackEffectConfig>("CombatItemAirPlaneAttackEffectConfig");
    types.AddRecord<CombatItemMissileAttackEffectConfig>("CombatItemMissileAttackEffectConfig");
    types.AddRecord<DirectlyDamageConfig>("DirectlyDamageConfig");
    types.AddRecord<CommonEffectConfig>("CommonEffectConfig");
    types.AddRecord<SkillEffectConfigBase>("SkillEffectConfigBase");
    types.AddRecord<SkillEffectMultiEffectOnTarget>("SkillEffectMultiEffectOnTarget");
    types.AddRecord<SkillEffectMultiShoot>("SkillEffectMultiShoot");
    types.AddRecord<GunBulletMoveConfig>("GunBulletMoveConfig");
    types.AddRecord<TorpedoMoveConfig>("TorpedoMoveConfig");
    types.AddRecord<MissileMoveConfig>("MissileMoveConfig");
    types.AddRecord<LaserProjectileConfig>("LaserProjectileConfig");
    types.AddRecord<AirPlaneMoveConfig>("AirPlaneMoveConfig");
    types.AddRecord<BattleStrategyConfigAsset>("BattleStrategyConfigAsset");
    types.AddRecord<BattleStrategyConfigListAsset>("BattleStrategyConfigListAsset");
    types.AddRecord<BattleOperaConfigAsset>("BattleOperaConfigAsset");
    types.AddRecord<TestModeConfigAsset>("TestModeConfigAsset");
    types.AddRecord<TutorialModeConfigAsset>("TutorialModeConfigAsset");
    types.AddRecord<TestShipListConfigAsset>("TestShipListConfigAsset");
}
