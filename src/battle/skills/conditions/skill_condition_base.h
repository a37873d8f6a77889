// What a component or a passive asks before it acts; many conditions also narrow the targets. Most are one function:
//
//     bool SkillConditionCheckWeather(const Question& q) { … }
//
// One that remembers something is a small struct derived from the base.
#pragma once

#include "battle/battle.h"
#include "battle/skills/conditions/skill_condition_type.h"
#include "battle/skills/family.h"
#include "config/skill_condition_raw.h"

struct Question {
    const skill_condition_raw& row;
    ShipObject& host;
    BattleSkillData* skill;         // null when an enhancement asks
    ShipSkillComponent* component;  // null unless a component asks, and so are the next two
    const SkillUse* use;
    const ComponentRun* lastComponent;  // null for the first, too
    const PassiveMoment& moment;        // empty unless a passive asks
    std::optional<Ships>& targets;      // a passive has no list, which is not the same as an empty one

    // Drops the targets that fail, asking from the last to the first. True when some are left.
    template <class Test>
    bool Keep(Test test, bool answerWithoutList) const {
        if (!targets) return answerWithoutList;
        for (auto i = std::ssize(*targets) - 1; i >= 0; --i)
            if (!test(*(*targets)[i])) targets->erase(targets->begin() + i);
        return !targets->empty();
    }

    // A mode of 0 narrows the targets, 1 asks the host, and any other fails.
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

// The code is a column of the row; the measured value comes first.
template <class Number>
bool Compare(int code, Number value, std::type_identity_t<Number> compareValue) {
    return ValueCompareUtil::CompareValue(ValueCompareType(code), value, compareValue);
}

class SkillConditionBase : public Tracked {
public:
    // Null, and logged, for an unknown type.
    static std::unique_ptr<SkillConditionBase> CreateSkillCondition(const skill_condition_raw& row,
                                                                    BattleSkillData* skill,
                                                                    ShipSkillComponent* component, ShipObject* host);
    virtual ~SkillConditionBase() = default;

    const skill_condition_raw& RawData() const { return *mRawData; }
    // False without a host: the skill of a maze module has none until a ship acts.
    bool Ask(std::optional<Ships>& targets, const PassiveMoment& moment = {}, const SkillUse* use = nullptr,
             const ComponentRun* lastComponent = nullptr);
    void Dispose() { EndLife(); }  // its listeners leave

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
