// Enhancements that make a ship's skills more likely to add certain buffs.
#include "battle/skills/actions/skill_action_base.h"
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

namespace {

// Collects the buffs from all AddBuff actions of the component, whose int_param1 is the id of the
// buff.
std::vector<buff_info_raw*> BuffsAddedBy(const ShipSkillComponent& component) {
    std::vector<int32_t> ids;
    for (const auto& action : component.Actions())
        if (action->Type() == SkillActionType::AddBuff) ids.push_back(action->RawData().int_param1);
    return RowsOf<buff_info_raw>(ids);
}

// One shared tag is enough.
bool IsBuffValid(const buff_info_raw& buff, uint64_t mask) { return (buff.StateTagMask() & mask) != 0; }

// Returns whether `row` names any of the buffs, by tag, mask or id.
bool NamesAnyOf(const skill_passive_enhance_raw& row, const std::vector<buff_info_raw*>& buffs) {
    const int buffId = row.int_param1, tag = row.int_param2;
    // A tag goes before the mask, and the id only counts if both are missing. A negative
    // long_param1 is raised to 0, because as an unsigned mask it would have the highest bits set
    // and match unrelated tags.
    const uint64_t mask = tag >= 1 ? MaskOf(tag) : std::max<int64_t>(0, row.long_param1);
    return FirstOf(buffs, [=](auto* buff) { return mask != 0 ? IsBuffValid(*buff, mask) : buff->id == buffId; });
}

struct SkillEnhanceAddDebuffTriggerRate : SkillPassiveEnhanceBase {
    float GetExtraBuffTriggerRate(const ShipSkillComponent& component) const override {
        // The rate is added once, even if several of the buffs match.
        return NamesAnyOf(Row(), BuffsAddedBy(component)) ? Row().float_param1 : 0;
    }
};

struct SkillEnhanceAddDebuffTriggerRateExcept : SkillPassiveEnhanceBase {
    float GetExtraBuffTriggerRate(const ShipSkillComponent& component) const override {
        const auto debuffs =
            Where(BuffsAddedBy(component), [](auto* buff) { return buff->ContainsStateTag(StateTagType::Debuff); });
        // One named debuff excludes the whole component: if it adds two debuffs and the row names
        // one, the result is 0. Components without debuffs get 0 too, so the row's rate is left
        // for those whose debuffs are all unnamed.
        return debuffs.empty() || NamesAnyOf(Row(), debuffs) ? 0 : Row().float_param1;
    }
};

const EnhancementFamily kTriggerRateEnhancements{
    Enhancement<SkillEnhanceAddDebuffTriggerRate>(EnhanceType::PassiveAddDebuffTriggerRate),
    Enhancement<SkillEnhanceAddDebuffTriggerRateExcept>(EnhanceType::PassiveAddDebuffTriggerRateExcept),
};

}  // namespace
