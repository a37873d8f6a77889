#include "base/log_watch.h"
#include "battle/condition_cases.h"

// Comparisons: 0 <, 1 <=, 2 =, 3 >=, 4 >. Attributes: 1000 hit points, 1001 attack, 1002 defence, 1006 evasion.
using ShipConditionsTest = ConditionCasesTest;

TEST_F(ShipConditionsTest, EveryTypeCanBeMadeAndAnUnknownOneIsLogged) {
    for (int type = 0; type < 54; ++type) EXPECT_TRUE(ConditionFamily::Has(SkillConditionType(type))) << type;

    Rows("skill_condition id=1 type=54");
    Begin({{}}, {{}});
    ExpectError("Skill condition not implemented!!! 54");
    ExpectError("Skill condition can not be created!!! 54");
    EXPECT_FALSE(Make(1));
}

TEST_F(ShipConditionsTest, ConditionsOnAttributes) {
    const std::vector<ConditionCase> cases{
        {"type=1 ref_attr_id=1001 int_param1=0 float_param1=300", "yes 0 2", true},
        {"type=1 ref_attr_id=1001 int_param1=4 float_param1=300", "no", true},
        {"type=1 ref_attr_id=1001 int_param1=5 float_param1=100", "no", true},
        {"type=1 ref_attr_id=1000 int_param1=2 float_param1=1000", "yes 0 1", true},
        {"type=1 ref_attr_id=1001 int_param1=2 int_param2=1 float_param1=200", kYes, true},
        {"type=1 ref_attr_id=1001 int_param1=3 int_param2=2", kNo, false},
        {"type=2 ref_attr_id=1001 int_param1=4", "yes 0 2", true},
        {"type=2 ref_attr_id=1001 int_param1=4 int_param2=1002", "yes 1 2", true},
        {"type=12 int_param1=2 float_param1=0.5", "yes 1", true},
        {"type=12 int_param1=2 int_param4=1 float_param1=0.25", "yes 1", true},
        {"type=12 int_param1=0 int_param2=1 float_param1=1", kNo, false},
        {"type=50 int_param1=4 int_param3=1001 int_param4=1002", "yes 1", true},
        {"type=15 ref_attr_id=1002", "yes 1", false},
        {"type=16 ref_attr_id=1000", "yes 2", false},
        {"type=16 ref_attr_id=1006", "no", false},
        {"type=49 ref_attr_id=1001 int_param1=1", "yes 1", false},
        {"type=49 ref_attr_id=1001 int_param1=3", "yes 2", false},
        {"type=49 ref_attr_id=1001 int_param1=4", kNo, false},
        {"type=49 ref_attr_id=1001", kNo, false},
    };
    Check(cases, [&] {
        Begin({{.attack = 200}},
              {{.defense = 300}, {.hp = 2000, .attack = 300, .defense = 100}, {.hp = 1500, .defense = 100}});
        Foe(1).DecreaseMaxHp(1000);
        Foe(1).SetCurrentHp(500);
    });
}

TEST_F(ShipConditionsTest, HitPointThresholdsTriggerOnceOrAgainAfterAHeal) {
    Rows("skill_condition id=1 type=37 int_param2=1 string_param1=75;50;25");
    Rows("skill_condition id=2 type=37 int_param2=1 string_param1=75;50;25 int_param1=1");
    Rows("skill_condition id=3 type=37 int_param2=1 string_param1=75;50;25 int_param4=1");
    Begin({{}}, {{}});
    const auto plain = Make(1), repeating = Make(2), onceInWave = Make(3);
    const auto at = [&](float hp) {
        Own(0).SetCurrentHp(hp);
        return Answer(*plain) + " " + Answer(*repeating) + " " + Answer(*onceInWave);
    };
    const auto healTo = [&](float hp) {
        DamageInfo heal{.Target = &Own(0), .IsHeal = true};
        heal.SetDamage(hp - Own(0).GetCurrentHp());
        Own(0).TakeHealOrDamage(heal, nullptr, {.isIgnoreHealExtra = true});
    };
    EXPECT_EQ(at(760), "no no no");
    EXPECT_EQ(at(600), "yes yes yes");
    EXPECT_EQ(at(600), "no no no");
    EXPECT_EQ(at(500), "yes yes no");
    healTo(700);
    EXPECT_EQ(at(700), "no no no");
    healTo(800);
    EXPECT_EQ(at(700), "no yes no");
    Hub().OnBattleRoundEnd();
    EXPECT_EQ(at(100), "yes yes yes");
}

TEST_F(ShipConditionsTest, HitPointThresholdsOfASideSelectTheirShips) {
    Rows("skill_condition id=1 type=37 string_param1=25\n skill_condition id=2 type=37 string_param1=25 int_param3=1");
    Rows("skill_condition id=3 type=37 string_param1=25 int_param2=2");
    Begin({{}, {}}, {{}, {}, {}});
    for (ShipObject* ship : {&Foe(0), &Foe(2), &Own(1)}) ship->SetCurrentHp(100);

    EXPECT_EQ(Answer(*Make(1)), "yes 2 0");
    EXPECT_EQ(Answer(*Make(3), Ships{&Foe(0)}), "yes 1");
    const auto onlyOne = Make(2);
    EXPECT_EQ(Answer(*onlyOne), "yes 2");
    EXPECT_EQ(Answer(*onlyOne), "no") << "the other ship has used up its band too";
}

TEST_F(ShipConditionsTest, ConditionsOnBuffs) {
    // Tags: 2 debuff, 4 on fire (mask 16), 5 flooding (mask 32). The host has two stacks of fire. Enemy 0 has two
    // stacks of fire from the host, enemy 1 a fire and a flood of its own, and enemy 2 has sunk.
    PassiveMoment fire, released, byFirst, bySecond, skillOnSecond, masked{.relatedMask = 16};
    const std::vector<ConditionCase> cases{
        {"type=35 int_param1=1 int_param3=2 int_param4=2", kYes, true},
        {"type=35 int_param2=4 int_param3=2 int_param4=2", kNo, false},
        {"type=35 int_param2=4 long_param1=48 int_param3=2 int_param4=2", kYes, true},
        {"type=35 int_param3=3", kNo, false},
        {"type=11 int_param1=1 int_param3=3 int_param4=2", "yes 0 2", false},
        {"type=11 int_param2=2 int_param3=3 int_param4=2", "yes 1 2", false},
        {"type=11 long_param1=48 int_param3=2 int_param4=2", kYes, false},
        {"type=11 long_param1=48 int_param1=2 int_param3=3 int_param4=1", "yes 1 2", false},
        {"type=11 int_param1=1 int_param3=3 int_param4=1 string_param1=1", "yes 0 2", false},
        {"type=27 int_param1=1 int_param2=4", kYes, true, &fire},
        {"type=27 int_param1=1 long_param1=32", kNo, false, &fire},
        {"type=27", kNo, false, &released},
        {"type=27 int_param2=5", kYes, true, &skillOnSecond},
        {"type=27 int_param2=8", kNo, false, &skillOnSecond},
        {"type=31 int_param2=2 long_param1=32", kYes, true, &fire},
        {"type=31 int_param2=2 long_param1=16", kNo, false, &fire},
        {"type=31 int_param2=2", kNo, false, &fire},
        {"type=48 int_param2=4", kYes, true, &byFirst},
        {"type=48 int_param2=4 long_param1=32", kNo, false, &byFirst},
        {"type=48 int_param2=4", kNo, false, &bySecond},
        {"type=48", kNo, false},
        {"type=45 int_param3=4", kYes, true, &masked},
        {"type=45 int_param1=5", kNo, false, &masked},
        {"type=39 int_param1=1 int_param2=4 int_param3=2 int_param4=2", kYes, true},
        {"type=39 int_param1=1 int_param2=5 int_param3=2 int_param4=3 float_param1=1", kYes, true},
        {"type=44 int_param1=1 int_param2=5 int_param3=2 int_param4=3", kYes, true},
    };
    Check(cases, [&] {
        Rows("buff_info id=1 tag=2;4 same_buff_type=1\n buff_info id=2 tag=2;5");
        Begin({{}, {}}, {{}, {}, {}});
        for (int i = 0; i < 2; ++i) {
            fire.relatedBuff = Give(Own(0), 1);
            Foe(0).BuffManager().AddBuff(&Foe(0), &Own(0), 1, 2);
        }
        Give(Foe(1), 1);
        Give(Foe(1), 2);
        released.relatedBuff = Give(Own(1), 2);
        Own(1).BuffManager().ClearAllBuff();
        Give(Foe(2), 2);
        Foe(2).InstantKill();
        byFirst.sourceShip = &Foe(0);
        bySecond.sourceShip = &Foe(1);
        skillOnSecond.actionResult = Act({}, Own(0), {&Foe(1)});
    });
}

TEST_F(ShipConditionsTest, ConditionsCountShipsBySideAndSummonGroup) {
    // Own ships 1 and 2 were summoned from group 7, ship 3 from group 8. Ship 2 and two enemies have sunk.
    ComponentRun ofAnyShip, ofLivingShip, sankSummoned, sankOther;
    const std::vector<ConditionCase> cases{
        {"type=38 int_param1=1", kYes, true},
        {"type=38 int_param1=2", kNo, false},  // on cooldown
        {"type=38 int_param1=3", kNo, false},  // belongs to the sunk ship
        {"type=42 int_param1=2 int_param2=2", kYes, true},
        {"type=42 int_param1=2 int_param2=1 int_param3=7", kYes, true},
        {"type=43 int_param1=7", kYes, true, nullptr, &sankSummoned},
        {"type=43 int_param1=8", kNo, false, nullptr, &sankSummoned},
        {"type=43", kNo, false, nullptr, &sankOther},
        {"type=43 int_param1=7", kNo, false},
        {"type=25 int_param1=2 int_param2=1", kYes, true},
        {"type=25 int_param1=2 int_param2=3 int_param3=1", kYes, true},
        {"type=25 int_param1=2 int_param2=0 int_param3=2", kYes, true},
        {"type=26 int_param1=2 int_param2=2", kYes, true},
        {"type=26 int_param1=4 int_param2=1 int_param3=1", kNo, false},
        {"type=17 int_param1=3", kYes, true, nullptr, &ofAnyShip},
        {"type=17 int_param1=3", kNo, false, nullptr, &ofLivingShip},
        {"type=17 int_param1=2", kYes, true, nullptr, &ofLivingShip},
        {"type=17 int_param1=101", kNo, false, nullptr, &ofAnyShip},
        {"type=17 int_param1=2", kNo, false},
    };
    Check(cases, [&] {
        Rows("skill_info id=1 skill_components=1\n skill_info id=2 CD_turns=3 is_live=1 skill_components=1");
        Rows("skill_info id=3\n skill_component id=1");
        Begin({{}, {.skills = {1, 2}, .summonGroup = 7}, {.skills = {3}, .summonGroup = 7}, {.summonGroup = 8}},
              {{}, {}, {}});
        SkillOf(Own(1), 2).CurrentCD = 1;
        for (ShipObject* ship : {&Own(2), &Foe(1), &Foe(2)}) ship->InstantKill();
        ofAnyShip.component = SkillOf(Own(1), 1).ComponentList()[0].get();
        ofLivingShip.component = SkillOf(Own(1), 2).ComponentList()[0].get();
        sankSummoned.ComponentActionResults.KilledTargets = {&Foe(1), &Own(2)};
        sankOther.ComponentActionResults.KilledTargets = {&Foe(1)};
    });
}

TEST_F(ShipConditionsTest, TheSummonConditionUsesThePreviousNumberOfFreeSlots) {
    Rows("skill_condition id=1 type=40 int_param1=4");
    Begin({{}}, {{}});
    EXPECT_EQ(Answer(*Make(1)), "no");
    ASSERT_GT(Own(0).Group().GetAvailableShipSlotsCount(), 0);
    EXPECT_EQ(Answer(*Make(1)), "yes");
}

TEST_F(ShipConditionsTest, ConditionsOnTheKindOfShip) {
    const std::vector<ConditionCase> cases{
        {"type=20 int_param2=1 int_param4=2", "yes 0 1", true},  // enemy 2 has type 0, like the empty column
        {"type=20 int_param3=4", "yes", true},
        {"type=20 int_param1=1 int_param3=4", kYes, true},
        {"type=20 int_param1=2 int_param3=4", kNo, false},
        {"type=53 string_param2=1,2##3", "yes 1", true},
        {"type=53 string_param2=#x,1##5", "yes 0", true},
        {"type=53 string_param2=9", "yes", true},
        {"type=53", kYes, true},
        {"type=53 int_param1=1 string_param2=#1", kNo, false},
        {"type=33 int_param1=0", "yes 0 1", false},
        {"type=33 int_param1=1", "no", false},
        {"type=33 int_param1=2", "yes 2", false},
        {"type=21 int_param1=1 int_param2=2 int_param3=1", kYes, true},
        {"type=21 int_param1=1 int_param2=3", kNo, false},
        {"type=21 int_param3=2", kNo, false},
        {"type=21 int_param1=4 int_param4=101", kYes, true},
        {"type=19", kYes, false},
        {"type=19 int_param2=1", kNo, false},
    };
    Check(cases, [&] {
        Begin({{.shipType = 4}}, {{.color = 2, .shipType = 1, .nation = 1, .rarity = 5},
                                  {.color = 3, .shipType = 2, .nation = 2, .enemyClass = EnemyClass::Normal},
                                  {.color = 3, .nation = 3, .rarity = 5, .enemyClass = EnemyClass::Boss}});
        NextTurn(Foe(0));
    });
}
