/*
 * Turns configuration rows into condition objects and puts questions to them. A check that is one
 * plain function is wrapped in a small struct, so it goes through the same virtual call as the
 * conditions with state. CreateSkillCondition fills in the context once, and each later Ask
 * combines it with the event, the skill use and the targets of that moment.
 */
#include "battle/skills/conditions/skill_condition_base.h"

namespace {

struct FunctionCondition : SkillConditionBase {
    explicit FunctionCondition(bool (*check)(const Question&)) : check(check) {}
    bool CheckCondition(const Question& q) override { return check(q); }

    bool (*check)(const Question&);
};

}  // namespace

ConditionFamily::Member Condition(SkillConditionType type, bool (*check)(const Question&)) {
    return {type, [=] { return std::make_unique<FunctionCondition>(check); }};
}

std::unique_ptr<SkillConditionBase> SkillConditionBase::CreateSkillCondition(const skill_condition_raw& row,
                                                                             BattleSkillData* skill,
                                                                             ShipSkillComponent* component,
                                                                             ShipObject* host) {
    auto condition = ConditionFamily::Make(SkillConditionType(row.type), "Skill condition");
    if (!condition) return nullptr;
    // Only the address is kept, so the row must outlive the condition.
    condition->mRawData = &row;
    condition->mSkillData = skill;
    condition->mSkillComponent = component;
    condition->mHostShip = host;
    // Runs after the four fields are set, so that an override can read them.
    condition->OnCreate();
    return condition;
}

bool SkillConditionBase::Ask(std::optional<Ships>& targets, const PassiveMoment& moment, const SkillUse* use,
                             const ComponentRun* lastComponent) {
    // The skill's host takes precedence over the stored one. Without either, the answer is false
    // and the check doesn't run.
    ShipObject* host = mSkillData ? mSkillData->HostShip() : mHostShip;
    return host && CheckCondition({*mRawData, *host, mSkillData, mSkillComponent, use, lastComponent, moment, targets});
}
