#include "battle/battle_test.h"

using BattleConditionsTest = BattleTest;

TEST_F(BattleConditionsTest, TurnCountKeepsShipsWithinItsBounds) {
    const struct {
        const char* columns;
        bool answer, answerWithoutList;
        std::vector<int> left;  // the enemies have begun 0, 1 and 2 turns, the host none
    } cases[] = {
        {"int_param1=1 int_param2=1", true, false, {1}},
        {"int_param1=1", true, false, {1, 2}},
        {"int_param1=3", false, false, {}},
        {"int_param1=0 int_param2=1 int_param3=1", true, true, {0, 1, 2}},
        {"int_param1=1 int_param3=1", false, false, {0, 1, 2}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.columns);
        Rows(fmt::format("skill_condition id=1 type=24 {}", c.columns));
        Begin({{}}, {{}, {}, {}});
        for (int i = 0; i < 3; ++i) Foe(i).Data().CurrentActionTurnCount = i;

        std::optional<Ships> targets = Own(0).RivalSide(), none;
        EXPECT_EQ(Ask(1, Own(0), targets), c.answer);
        EXPECT_EQ(Ask(1, Own(0), none), c.answerWithoutList);
        std::vector<int> left;
        for (const ShipObject* ship : *targets) left.push_back(ship->SlotIndexOnBattleField);
        EXPECT_EQ(left, c.left);
    }
}
