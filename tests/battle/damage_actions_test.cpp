#include "battle/battle_test.h"

using DamageActionsTest = BattleTest;

TEST_F(DamageActionsTest, FixedDamageIsLessenedByNothing) {
    const struct {
        const char* what;
        const char* buff;
        int shield, damage;
        float hp;
        int killed;
    } cases[] = {
        {"defence", "tag=1", 0, 300, 700, 0},
        {"a shield", "tag=1", 500, 300, 700, 0},
        {"a block", "tag=1;16", 0, 300, 700, 0},
        {"exactly enough", "tag=1", 0, 1000, 0, 1},
        {"but the unkillable stay", "tag=1;15", 0, 5000, 1, 0},
        {"a negative one does not heal", "tag=1", 0, -300, 1000, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows(fmt::format("skill_action id=1 type=78 int_param1={}\n buff_info id=1 {}", c.damage, c.buff));
        Begin({{}}, {{.defense = 3000}});
        Give(Foe(0), 1, 2, c.shield);

        const SharedResult result = Act({1}, Own(0), {&Foe(0)});
        EXPECT_EQ(Foe(0).GetCurrentHp(), c.hp);
        EXPECT_EQ(Foe(0).GetCurrentShield(), c.shield);
        EXPECT_EQ(result->KilledTargetsCount(), c.killed);
    }
}
