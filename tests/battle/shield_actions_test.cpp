#include "battle/hp_cases.h"

using ShieldActionsTest = BattleTest;

// A skill triggered by an enemy's hit of 400 deals 300 and then 50 to an enemy, then runs the action on both own ships.
TEST_F(ShieldActionsTest, ShieldsDependOnAttributesOrDamage) {
    const struct {
        const char* action;
        float ofHost, ofAlly;
    } cases[] = {
        {"type=22 int_param3=500 int_param4=1", 625, 0},
        {"type=22 int_param3=500 int_param4=2 int_param5=1", 625, 625},
        {"type=22 float_param1=0.25 int_param5=1", 250, 250},  // of 800, to which the host's maximum is reduced
        {"type=22 float_param1=0.25 int_param5=1 bool_param2=1", 312, 312},
        {"type=22 float_param1=0.25", 250, 500},
        {"type=22 float_param1=0.999 ref_attr_id=1001", 99, 99},
        {"type=23 float_param1=0.5", 25, 25},
        {"type=60 float_param1=0.5 int_param4=1", 175, 0},
        {"type=82 float_param1=0.5 float_param2=1", 200, 200},
        {"type=82 float_param1=0.5 float_param2=0.125", 100, 100},
        {"type=82 float_param1=0.5", 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        Rows(
            fmt::format("skill_action id=1 type=78 int_param1=300\n skill_action id=2 type=78 int_param1=50\n"
                        "skill_action id=3 int_param1=1 int_param2=2 {}\n skill_action id=4 type=78 int_param1=400\n"
                        "skill_component id=1 skill_action=1\n skill_component id=2 skill_action=2\n"
                        "skill_component id=3 skill_target=6 skill_action=3\n buff_info id=1 tag=1\n"
                        "skill_info id=1 skill_target=2 skill_components=1;2;3",
                        c.action));
        Begin({{.attributes = {{Attr::SHIELD_CAST_MODIFIER, 0.25f}}}, {.hp = 2000}}, {{}});
        Own(0).DecreaseMaxHp(200);
        const SharedResult result = Use(Own(0), 1, {.actionResultForTrigger = Act({4}, Foe(0), {&Own(0)})});
        EXPECT_EQ(Own(0).GetCurrentShield(), c.ofHost);
        EXPECT_EQ(Own(1).GetCurrentShield(), c.ofAlly);
        EXPECT_GE(result->AddedBuffsCount(), 1);
    }
}

TEST_F(ShieldActionsTest, AWeakHitGivesNoShieldUnlessTheRowIgnoresThat) {
    for (const int ignores : {0, 1}) {
        Rows(
            fmt::format("skill_action id=1 type=1\n buff_info id=1 tag=1\n"
                        "skill_action id=2 type=22 int_param1=1 int_param2=2 int_param3=50 int_param4=1 bool_param1={}",
                        ignores));
        Begin({{.color = 2}}, {{.color = 1}});
        SystemConfig::AffinityDisadvantageWeakHitRate = 1;
        Act({1, 2}, Own(0), {&Foe(0)});
        EXPECT_EQ(Own(0).GetCurrentShield(), 50 * ignores);
    }
}

TEST_F(ShieldActionsTest, ShieldsGrowUpToALimit) {
    for (const auto& [columns, shield] : {std::pair{"bool_param1=1 float_param2=999", 600},
                                          {"float_param2=999", 500},
                                          {"bool_param1=1 float_param2=130", 530}}) {
        Rows(
            fmt::format("skill_action id=1 type=76 float_param1=0.5 {}\n buff_info id=1 tag=1 overlap_type=1\n "
                        "buff_info id=2 tag=1 overlap_type=2",
                        columns));
        Begin({{}}, {{}});
        Give(Own(0), 1, 2, 200);
        Give(Own(0), 2, 2, 200);
        Act({1}, Own(0), {&Own(0)});
        EXPECT_EQ(Own(0).GetCurrentShield(), shield) << columns;
    }
}

TEST_F(ShieldActionsTest, AShipLearnsToResistOneAttacker) {
    Rows("skill_action id=1 type=52 float_param1=0.1 float_param2=0.25\n skill_action id=2 type=78");
    Begin({{}}, {{}, {}});
    for (const float damage : {90, 80, 75, 75}) {
        Act({1}, Own(0), {&Own(0)}, Act({2}, Foe(0), {&Own(0)}));
        EXPECT_NEAR(Hit(Own(0), 100, &Foe(0)).RealDamage, damage, 0.01);
    }
    EXPECT_EQ(Hit(Own(0), 100, &Foe(1)).RealDamage, 100);
}

TEST_F(ShieldActionsTest, AGrantedPassiveIsAddedOnceAndNeedsItsGiver) {
    Rows(
        "skill_action id=1 type=49 int_param1=2\n skill_component id=1 skill_action=1\n"
        "skill_info id=1 skill_target=7 skill_components=1\n"
        "skill_action id=2 type=78 int_param1=10\n skill_component id=2 skill_action=2\n"
        "skill_info id=2 type=1 skill_target=1 passive_trigger_time=19 skill_components=2\n"
        "skill_action id=3 type=49 int_param1=2 bool_param2=1\n skill_action id=4 type=49 int_param1=1");
    Begin({{.skills = {1}}, {}}, {{}});
    const auto lostInATurn = [&] {
        const float before = Own(1).GetCurrentHp();
        Own(1).Trigger(Timing::PassiveTriggerOnSelfTurnBegin);
        return before - Own(1).GetCurrentHp();
    };
    Use(Own(0), 1);
    Use(Own(0), 1);
    Act({3, 4}, Own(0), {&Own(1)});  // it already has the first skill, and the second is no passive
    EXPECT_EQ(lostInATurn(), 10);

    Foe(0).InstantKill();
    EXPECT_EQ(lostInATurn(), 10);
    Own(0).InstantKill();
    EXPECT_EQ(lostInATurn(), 0);
    Own(0).ShipRevive(100, 0);
    EXPECT_EQ(lostInATurn(), 10);
    SkillOf(Own(0), 1).SetIsBlocked(true);
    EXPECT_EQ(lostInATurn(), 0);
}

TEST_F(ShieldActionsTest, ARaisedAttributeAddsUpUntilTheWaveEnds) {
    Rows(
        "skill_action id=1 type=47 ref_attr_id=1001 float_param1=50\n"
        "skill_action id=2 type=47 ref_attr_id=1000 int_param1=1 float_param1=0.25\n"
        "skill_component id=1 skill_action=1;2\n skill_info id=1 skill_target=2 skill_components=1");
    Begin({{.skills = {1}}}, {{}});
    Use(Own(0), 1);
    Use(Own(0), 1);
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 200);
    EXPECT_EQ(Own(0).GetRealMaxHp(), 1500);

    Own(0).SetCurrentHp(1400);
    Hub().OnBattleRoundEnd();
    Hub().OnBattleRoundEnd();
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 100);
    EXPECT_EQ(Own(0).GetRealMaxHp(), 1000);
    EXPECT_EQ(Own(0).GetCurrentHp(), 1000);
}

TEST_F(ShieldActionsTest, AttributeBonusesOfARemovedBuffEndWithTheWave) {
    Rows(R"(skill_action id=1 type=47 ref_attr_id=1001 float_param1=50
            skill_component id=1 skill_action=1
            skill_info id=1 type=1 skill_target=1 passive_trigger_time=19 skill_components=1
            buff_info id=1 tag=1 skill_id=1)");
    Begin({{}}, {{}});
    Give(Own(0), 1);
    Own(0).Trigger(Timing::PassiveTriggerOnSelfTurnBegin);
    Own(0).BuffManager().ClearAllBuff();
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 150);
    Hub().OnBattleRoundEnd();
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 100);
}

TEST_F(ShieldActionsTest, TheDamageOfTheWholeSkillIncludesThatOfItsFirstComponent) {
    Rows(R"(skill_action id=1 type=78 int_param1=300
            skill_action id=2 type=60 int_param1=1 int_param2=2 int_param4=1 float_param1=0.5
            buff_info id=1 tag=1)");
    Begin({{}}, {{}});
    Act({1, 2}, Own(0), {&Foe(0)});
    EXPECT_EQ(Own(0).GetCurrentShield(), 150);
}

TEST_F(ShieldActionsTest, UpgradesMultiplyAttributeShieldsButAddToDamageShields) {
    for (const auto& [action, shield] :
         {std::pair{"type=22", 312}, {"type=23", 200}, {"type=60", 200}, {"type=82 float_param2=1", 100}}) {
        Rows(R"(skill_action id=1 type=78 int_param1=400
                skill_component id=1 skill_action=1
                skill_component id=2 skill_action=2
                skill_uprade id=1 shield_add=0.25
                skill_info id=1 skill_target=2 skill_components=1;2 skill_uprade=1
                buff_info id=1 tag=1)");
        Rows(fmt::format("skill_action id=2 int_param1=1 int_param2=2 int_param4=1 float_param1=0.25 {}", action));
        Begin({{.skills = {1}, .skillLevel = 2}}, {{}});
        Use(Own(0), 1, {.actionResultForTrigger = Act({1}, Foe(0), {&Own(0)})});
        EXPECT_EQ(Own(0).GetCurrentShield(), shield) << action;
    }
}
