// Tables of cases for conditions: the columns of a row, and its result for the enemies of the test's battle.
#pragma once

#include "battle/battle_test.h"
#include "battle/skills/conditions/skill_condition_base.h"

struct ConditionCase {
    const char* columns;
    const char* answer;  // "yes 0 2" or "no", with the slots of the remaining enemies
    bool answerWithoutList;
    const PassiveMoment* moment = nullptr;  // both can be filled after the battle has started
    const ComponentRun* last = nullptr;
};

class ConditionCasesTest : public BattleTest {
protected:
    // The first own ship is the host. This skill and use are passed on if set.
    BattleSkillData* skill = nullptr;
    std::optional<SkillUse> use;

    void Check(const std::vector<ConditionCase>& cases, const std::function<void()>& begin) {
        for (int id = 0; const ConditionCase& c : cases) Rows(fmt::format("skill_condition id={} {}", ++id, c.columns));
        begin();
        for (int id = 0; const ConditionCase& c : cases) {
            SCOPED_TRACE(fmt::format("case {}: {}", ++id, c.columns));
            const PassiveMoment moment = c.moment ? *c.moment : PassiveMoment();
            EXPECT_EQ(Answer(*Make(id), Own(0).RivalSide(), moment, c.last), c.answer);
            EXPECT_EQ(Answer(*Make(id), std::nullopt, moment, c.last).starts_with("yes"), c.answerWithoutList);
        }
    }

    std::unique_ptr<SkillConditionBase> Make(int id) {
        return SkillConditionBase::CreateSkillCondition(*skill_condition_raw::GetData(id), skill, nullptr, &Own(0));
    }

    std::string Answer(SkillConditionBase& condition, std::optional<Ships> targets = std::nullopt,
                       const PassiveMoment& moment = {}, const ComponentRun* last = nullptr) {
        std::string answer = condition.Ask(targets, moment, use ? &*use : nullptr, last) ? "yes" : "no";
        for (const ShipObject* ship : targets.value_or(Ships()))
            answer += fmt::format(" {}", ship->SlotIndexOnBattleField);
        return answer;
    }

    static constexpr const char* kYes = "yes 0 1 2";  // and none of three enemies was removed
    static constexpr const char* kNo = "no 0 1 2";
};
