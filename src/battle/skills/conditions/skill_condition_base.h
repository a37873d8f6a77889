// A condition that a component or passive checks before acting; many also filter the targets. Most are one function:
//
//     bool SkillConditionCheckWeather(const Question& q) { … }
//
// Conditions with state are small structs derived from the base.
#pragma once

#include "battle/battle.h"
#include "battle/skills/conditions/skill_condition_type.h"
#include "battle/skills/family.h"
#include "config/skill_condition_raw.h"

struct Question {
    const skill_condition_raw& row;
    ShipObject& host;
    BattleSkillData* skill;             // null if the condition belongs to an enhancement
    ShipSkillComponent* component;      // null if the condition belongs to an enhancement or a passive
    const SkillUse* use;                // null if `component` is null
    const ComponentRun* lastComponent;  // null if `component` is null, and for the first component
    const PassiveMoment& moment;        // the event that triggers a passive skill; otherwise empty
    std::optional<Ships>& targets;      // the targets to filter; usually not set for passives

    // Removes the targets that fail the test. Returns whether any targets are left.
    template <class Test>
    bool Keep(Test test, bool answerWithoutList) const {
        if (!targets) return answerWithoutList;
        for (auto i = std::ssize(*targets) - 1; i >= 0; --i)
            if (!test(*(*targets)[i])) targets->erase(targets->begin() + i);
        return !targets->empty();
    }

    template <class Test>
    bool OfTargetsOrHost(int mode, Test test, bool answerWithoutList) const {
        return mode == 0 ? Keep(test, answerWithoutList) : mode == 1 && test(host);
    }

    const SkillActionResult* LastResults() const {
        return lastComponent ? &lastComponent->ComponentActionResults : nullptr;
    }
    const BattleSkillData* TriggeringSkill() const {
        return moment.actionResult ? moment.actionResult->Skill : nullptr;
    }
};

// Compares two numbers; pass the measured value first. `code` is a ValueCompareType.
template <class Number>
bool Compare(int code, Number value, std::type_identity_t<Number> compareValue) {
    return ValueCompareUtil::CompareValue(ValueCompareType(code), value, compareValue);
}

class SkillConditionBase : public Tracked {
public:
    // For unknown types, logs an error and returns null.
    static std::unique_ptr<SkillConditionBase> CreateSkillCondition(const skill_condition_raw& row,
                                                                    BattleSkillData* skill,
                                                                    ShipSkillComponent* component, ShipObject* host);
    virtual ~SkillConditionBase() = default;

    const skill_condition_raw& RawData() const { return *mRawData; }
    bool Ask(std::optional<Ships>& targets, const PassiveMoment& moment = {}, const SkillUse* use = nullptr,
             const ComponentRun* lastComponent = nullptr);
    void Dispose() { EndLife(); }

protected:
    virtual void OnCreate() {}
    virtual bool CheckCondition(const Question& q) = 0;

    const skill_condition_raw* mRawData = nullptr;
    BattleSkillData* mSkillData = nullptr;
    ShipSkillComponent* mSkillComponent = nullptr;
    ShipObject* mHostShip = nullptr;
};

using ConditionFamily = Family<SkillConditionBase, SkillConditionType>;

ConditionFamily::Member Condition(SkillConditionType type, bool (*check)(const Question&));
template <class Struct>
ConditionFamily::Member Condition(SkillConditionType type) {
    return {type, [] { return std::make_unique<Struct>(); }};
}
