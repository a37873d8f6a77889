#include "battle/battle_test.h"

using EffectEnhancementsTest = BattleTest;

TEST_F(EffectEnhancementsTest, TagsHoldWhileTheSkillIsNotBlocked) {
    const struct {
        const char* what;
        const char* tags;
        bool isBlocked;
        float hp;
    } cases[] = {
        {"unkillable", "int_param1=15", false, 1},
        {"a block, in the last column", "int_param4=16", false, 1000},
        {"another tag", "int_param1=17", false, 0},
        {"passives are blocked", "int_param1=15", true, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows(fmt::format("skill_passive_enhance id=1 type=0 {}", c.tags));
        Rows("skill_info id=1 type=1 passive_enhance=1\n buff_info id=1 tag=2;12");
        Begin({{.skills = {1}}}, {{}});
        if (c.isBlocked) Give(Own(0), 1);

        Hit(Own(0), 5000, &Foe(0));
        EXPECT_EQ(Own(0).GetCurrentHp(), c.hp);
    }
}
