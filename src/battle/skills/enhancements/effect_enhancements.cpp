// Enhancements that answer what the formulas ask: tags, extra damage, shares, auras.
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

namespace {

struct SkillPassiveAddStateTag : SkillPassiveEnhanceBase {
    uint64_t GetStateTag() const override {
        return MaskOf(Row().int_param1, Row().int_param2, Row().int_param3, Row().int_param4);
    }
};

const EnhancementFamily kEffectEnhancements{
    Enhancement<SkillPassiveAddStateTag>(SkillPassiveEnhanceType::PassiveAddStateTag),
};

}  // namespace
