/*
 * Registers the base skill effect record and two derived ones by name, so data can choose the
 * type.
 */
#include "battle/data/skill_effect_configs.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) {
    types.AddRecord<SkillEffectConfigBase>("SkillEffectConfigBase");
    types.AddRecord<SkillEffectMultiEffectOnTarget>("SkillEffectMultiEffectOnTarget");
    types.AddRecord<SkillEffectMultiShoot>("SkillEffectMultiShoot");
}
