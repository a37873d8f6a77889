#include "battle/action_test.h"

class MultiplierActionsTest : public ActionTest {
protected:
    // Two own ships and three enemies, of which the last is sunk. The multiplier is 9, and 2 against the first enemy.
    void BeginCounting(const std::string& action) {
        Rows("buff_info id=1 tag=1 same_buff_type=1\n buff_info id=2 tag=2");
        BeginWith(action, {{}, {}},
                  {{.color = 3, .shipType = 1, .nation = 1, .rarity = 4},
                   {.color = 1, .shipType = 2, .nation = 2, .rarity = 4},
                   {.color = 3, .shipType = 2, .nation = 2, .rarity = 5}});
        BattleBuff* onHost = Give(Own(0), 1, 4);
        BattleBuff* stack = Give(Foe(0), 1, 3);
        Give(Foe(0), 1, 3);
        BattleBuff* debuff = Give(Foe(0), 2, 5);
        Give(Foe(2), 1, 3);
        Foe(2).InstantKill();
        Foe(0).DecreaseMaxHp(200);
        Foe(1).DecreaseMaxHp(500);
        Foe(2).DecreaseMaxHp(500);

        SkillActionResult& last = LastResult();
        last.AddedBuffs = {onHost, stack, stack, debuff};
        last.DispelledBuffs = {stack, debuff, debuff};
        last.ResistedBuffsCount = 5;
        last.KilledTargets = {&Foe(1), &Foe(2)};
        for (int hit = 0; hit < 3; ++hit)
            last.AttackResults.UpdateResult({.Target = &Foe(0), .IsHit = true, .IsCritical = true});
        last.AttackResults.UpdateResult({.Target = &Foe(1), .IsHit = true});
        use->MultipleValue = 9;
        use->SetMultipleValueByTarget(&Foe(0), 2);
    }
};

TEST_F(MultiplierActionsTest, CountedBuffsShipsOrKillsBecomeTheMultiplier) {
    const struct {
        const char* what;
        const char* action;
        float multiplier;
    } cases[] = {
        {"a buff on the own side", "type=32 int_param1=0 int_param2=1", 1},
        {"its instances on living enemies", "type=32 int_param1=1 int_param2=1", 2},
        {"on both sides", "type=32 int_param1=2 int_param2=1", 3},
        {"a tag on the targets: a stack is one", "type=32 int_param1=3 int_param3=1", 1},
        {"its turns on the host", "type=32 int_param1=4 int_param2=1 bool_param1=1", 4},
        {"the turns of a tag", "type=32 int_param1=2 int_param3=2 bool_param1=1", 5},
        {"neither id nor tag", "type=32 int_param1=2", 0},
        {"on nobody", "type=32 int_param1=5 int_param2=1 int_param5=1 float_param1=0.2", 1},
        {"a share for each", "type=32 int_param1=2 int_param2=1 int_param5=1 float_param1=0.2 float_param2=0.01", 1.6f},
        {"capped", "type=32 int_param1=2 int_param2=1 int_param5=1 float_param1=0.2 float_param2=1.5", 1.5f},
        {"survivors of both sides, never capped", "type=30 int_param1=2 float_param2=1.5", 4},
        {"sunk enemies", "type=31 int_param1=1 int_param5=1 float_param1=0.25", 1.25f},
        {"sunk own ships", "type=31", 0},
        {"added buffs", "type=50 int_param1=1", 3},
        {"ships that got one", "type=50 int_param2=1 bool_param1=1", 2},
        {"of a trigger that there is not", "type=50 bool_param2=1", 0},
        {"dispelled debuffs", "type=38 int_param2=2", 2},
        {"resisted buffs", "type=51", 5},
        {"ships hit critically", "type=39", 1},
        {"kills", "type=43", 2},
        {"lost maxima: 200 / 800 + 500 / 500", "type=74 float_param1=2 float_param2=1.5 int_param5=1", 2.5f},
        {"those of the own side", "type=74 int_param1=1 float_param1=2", 0},
        {"nations and a colour, sunk ships too", "type=84 string_param=1,2##3", 2},
        {"a type and a rarity", "type=84 string_param=x#2##4#7", 1},
        {"all own ships", "type=84 int_param1=1", 2},
        {"all enemies, capped", "type=84 float_param2=2.5", 2.5f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        BeginCounting(c.action);
        Run(Foes());
        EXPECT_FLOAT_EQ(use->GetSkillDamageForCurrentTarget(Foe(1)), 100 * c.multiplier);
        EXPECT_FLOAT_EQ(use->GetSkillDamageForCurrentTarget(Foe(0)), 200 * c.multiplier);
    }
}

TEST_F(MultiplierActionsTest, EachShipCanHaveItsOwnMultiplier) {
    const struct {
        const char* action;
        Numbers damage;  // against the host and the three enemies
    } cases[] = {
        {"type=85 int_param1=3 int_param3=2 bool_param1=1", {900, 4500, 0, 900}},
        {"type=85 int_param1=2 int_param2=1 int_param5=1 float_param1=0.5 float_param2=1.75", {1350, 1575, 900, 900}},
        {"type=85 int_param1=4 int_param2=1 bool_param1=1", {3600, 1800, 900, 900}},
        {"type=33", {100, 100, 100, 100}},
    };
    for (const auto& c : cases) {
        BeginCounting(c.action);
        Run(Foes());
        Numbers damage;
        for (ShipObject* ship : {&Own(0), &Foe(0), &Foe(1), &Foe(2)})
            damage.push_back(use->GetSkillDamageForCurrentTarget(*ship));
        EXPECT_EQ(damage, c.damage) << c.action;
    }
}

TEST_F(MultiplierActionsTest, BuffsOfTheTriggerAreCountedAtTheStart) {
    BeginCounting("type=50 bool_param2=1 action_time=1");
    const SharedResult trigger = use->request.actionResultForTrigger = std::make_shared<SkillActionResult>();
    trigger->AddCountAddedBuff(Give(Own(1), 1));
    Start(Foes());
    trigger->AddCountAddedBuff(Give(Own(1), 2));
    EXPECT_EQ(use->MultipleValue, 9);
    Pass(1.5f);
    EXPECT_EQ(use->MultipleValue, 1);
}

TEST_F(MultiplierActionsTest, AnEnemysSkillAlsoCountsSidesFromThePlayersView) {
    Rows(R"(skill_info id=1 skill_target=1 skill_components=1;2
            skill_component id=1 skill_action=1
            skill_component id=2 skill_action=2
            skill_action id=1 type=30 int_param1=0
            skill_action id=2 type=7 float_param1=0.125)");
    Begin({{}, {}, {}}, {{}});
    Use(Foe(0), 1);
    EXPECT_EQ(Foe(0).ActionValue(), 375);
}
