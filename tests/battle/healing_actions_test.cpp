/*
 * Checks actions that change hit points or their maximum: heals, direct gains and losses, shares,
 * swaps and levelling, and at the end extra turns. Check runs a table of cases, each with a name,
 * an action row, the expected hit points with the host first, and a preparation that sets the
 * starting state. The other tests write whole skills and use them, because they depend on
 * upgrades, buffs, passive triggers or the damage of earlier actions.
 */
#include "battle/hp_cases.h"

using HealingActionsTest = HpCasesTest;

TEST_F(HealingActionsTest, HealsGoByAnAmountOrByAShare) {
    const TestShip host{.hp = 2000, .attack = 300, .attributes = {{Attr::BATTLE_CURRENT_HP, 500}}};
    const auto wound = [&] { Own(0).SetCurrentHp(500), Foe(0).SetCurrentHp(400); };
    // Wounds first and then lowers the foe's maximum from 1000 to 800, so shares of the cut and
    // the uncut maximum give different results.
    const auto cut = [&] { wound(), Foe(0).DecreaseMaxHp(200); };
    // The foe starts at 400. A tenth of the cut maximum heals 80, of the uncut one 100, and of the
    // host's 2000 it heals 200. Half of what is lost is 0.5 x 600 = 300, and half of the host's
    // attack is 0.5 x 300 = 150. The healer's modifier turns 100 into 150. For type=10 the share
    // is taken from the current points: 0.25 x 400 = 100 from the foe, or 0.2 x 500 = 100 from the
    // host.
    Check("", host, {{}},
          {
              {"an amount", "type=29 float_param1=150", {500, 550}, wound},
              {"up to the maximum", "type=29 float_param1=5000", {500, 800}, cut},
              {"the host", "type=29 int_param4=1 float_param1=150", {650, 400}, wound},
              {"of the maximum", "type=29 int_param1=1 float_param1=0.1", {500, 480}, cut},
              {"of the uncut maximum", "type=29 int_param1=1 float_param1=0.1 bool_param2=1", {500, 500}, cut},
              {"of what is lost", "type=29 int_param1=1 int_param3=1 float_param1=0.5", {500, 700}, wound},
              {"of the host's maximum", "type=29 int_param1=1 int_param5=1 float_param1=0.1", {500, 600}, wound},
              {"of the host's attack",
               "type=29 int_param1=1 int_param5=1 ref_attr_id=1001 float_param1=0.5",
               {500, 550},
               wound},
              {"by a better healer",
               "type=29 int_param1=1 float_param1=0.1",
               {500, 550},
               [&] { wound(), SetAttribute(Own(0), Attr::HEAL_MODIFIER, 1.5f); }},
              {"not by a sunk host", "type=29 float_param1=150", {0, 400}, [&] { wound(), Own(0).InstantKill(); }},

              {"an amount gained", "type=8 int_param1=1 float_param1=300", {500, 700}, wound},
              {"an amount lost", "type=8 float_param1=-300", {500, 100}, wound},
              {"a share gained", "type=9 int_param1=1 float_param1=0.05", {500, 440}, cut},
              {"a share lost", "type=9 int_param1=1 float_param1=-0.05", {500, 350}, wound},
              {"a share of the host's", "type=9 int_param1=1 int_param5=1 float_param1=-0.05", {500, 300}, wound},
              {"a share of what is left", "type=10 int_param1=1 float_param1=-0.25", {500, 300}, wound},
              {"the host pays", "type=10 int_param1=1 int_param4=1 float_param1=-0.2", {400, 400}, wound},
          });
}

TEST_F(HealingActionsTest, ACriticalHealMultipliesTheValueButNotItsUpgrade) {
    Rows(
        "skill_action id=1 type=29 int_param1=1 float_param1=0.2 bool_param1=1 float_param2=1.5\n"
        "skill_component id=1 skill_action=1\n skill_uprade id=1 heal_add=0.1\n"
        "skill_info id=1 skill_target=1 skill_components=1 skill_uprade=1");
    // The base heal is 0.2 x 1000 = 200. The critical factor makes it 300, and the level 2 upgrade
    // adds 0.1 x 200 = 20, which is not multiplied: 320, where multiplying both would give 330.
    // The target's critical resistance does not prevent the critical heal.
    Begin({{.skills = {1}, .attributes = {{Attr::CRIT, 1}, {Attr::CRIT_RES, 1}}, .skillLevel = 2}}, {{}});
    Own(0).SetCurrentHp(100);
    EXPECT_NEAR(Use(Own(0), 1)->HealingResults.TotalHealing, 320, 0.01);
    ExpectNear(OwnHp(), {420});
}

TEST_F(HealingActionsTest, BossesCanResistPercentageDamageAndRepeatedHits) {
    // Both foes get these attributes, but only the boss benefits, and only if the row asks for it.
    // A fifth of 1000 is 200; the resistance halves it to 100 and the cap allows 0.05 x 1000 = 50.
    const std::map<Attr, float> tough{{Attr::DMG_RES_MODIFIER, 0.5f}, {Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP, 0.05f}};
    const std::string fifth = "type=9 int_param1=1 float_param1=-0.2 ";
    Check("", {}, {{.attributes = tough, .enemyClass = EnemyClass::Boss}, {.attributes = tough}},
          {
              {"as anybody", fifth, {1000, 800, 800}},
              {"by their resistances", fifth + "int_param3=1", {1000, 900, 800}},
              {"by their cap", fifth + "float_param2=1", {1000, 950, 800}},
          });

    Rows("skill_action id=1 " + fifth +
         "string_param=Hit_Boss_Once\n skill_component id=1 skill_action=1\n"
         "skill_info id=1 skill_target=3 skill_components=1");
    Begin({{.skills = {1}}}, {{.enemyClass = EnemyClass::Boss}, {}});
    // The boss takes the 200 from the first use only, while the ordinary ship takes it twice.
    Use(Own(0), 1);
    Use(Own(0), 1);
    ExpectNear(FoeHp(), {800, 600});
}

TEST_F(HealingActionsTest, BurnDamageUsesTheBuffsTypeAndItsCastersAttributes) {
    Rows(
        "skill_action id=7 type=9 int_param1=1 int_param4=1 float_param1=-0.04\n skill_component id=7 skill_action=7\n"
        "skill_info id=7 type=1 skill_target=1 passive_trigger_time=19 skill_components=7\n"
        "buff_info id=1 tag=2;4 skill_id=7");
    // The burn is 0.04 x 1000 = 40, times 3 from the caster's fire modifier and 0.5 from the
    // holder's fire resistance: 60 points.
    Begin({{.attributes = {{Attr::DMG_FIRE_MODIFIER, 3}}}}, {{.attributes = {{Attr::DMG_RES_FIRE_MODIFIER, 0.5f}}}});
    Foe(0).BuffManager().AddBuff(&Foe(0), &Own(0), 1, 2);
    Foe(0).Trigger(Timing::PassiveTriggerOnSelfTurnBegin);
    ExpectNear(FoeHp(), {940});
}

// The skill deals 300 to each of two enemies, which sinks the second, then 50 to the first. Then the action runs.
TEST_F(HealingActionsTest, HealsAndDamageCanDependOnEarlierDamage) {
    const struct {
        const char* action;
        // True leaves out the hit of 50, so the action directly follows the hits of 300.
        bool isAfterFirstHit;
        float hostHp, foeHp;
    } cases[] = {
        {"type=11 int_param4=1 float_param1=70", true, 170, 700},
        {"type=11 int_param4=1 int_param1=1 float_param1=0.25", true, 350, 700},
        {"type=11 float_param1=-70", true, 100, 630},
        {"type=11 int_param4=1 float_param1=70", false, 100, 650},
        {"type=12 int_param4=1 float_param1=0.5", true, 275, 700},  // 300 * 0.5 + 200 damage
        {"type=12 int_param4=1 float_param1=0.5 bool_param1=1", true, 100, 700},
        {"type=12 float_param1=-0.2", true, 100, 600},
        {"type=12 float_param1=-0.2", false, 100, 640},
        {"type=34 float_param1=-0.2", false, 100, 540},
        {"type=12 int_param3=1 float_param1=-0.2", true, 100, 700},  // nothing has triggered it
    };
    // The second foe has 200 points, so the first component deals 300 + 200 = 500 in effect. Type
    // 11 acts only if the component just before it sank a ship. Type 12 takes a share of that
    // component's damage, 0.2 x 500 = 100 or 0.2 x 50 = 10, whereas type 34 sums all of it: 0.2 x
    // 550 = 110, from 650 down to 540.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        Rows(
            fmt::format("skill_action id=1 type=78 int_param1=300\n skill_action id=2 type=78 int_param1=50\n "
                        "skill_action id=3 {}\n"
                        "skill_component id=1 skill_target=3 skill_action=1\n skill_component id=2 skill_action=2\n"
                        "skill_component id=3 skill_action=3\n skill_info id=1 skill_target=2 skill_components={}",
                        c.action, c.isAfterFirstHit ? "1;3" : "1;2;3"));
        Begin({{}}, {{.attributes = {{Attr::BATTLE_RES_HEAL_BY_DMG, 0.5f}}}, {.hp = 200}});
        Own(0).SetCurrentHp(100);
        Use(Own(0), 1);
        ExpectNear(AllHp(), {c.hostHp, c.foeHp, 0});
    }

    Rows(
        "skill_action id=1 type=78 int_param1=300\n skill_action id=2 type=12 int_param3=1 int_param4=1 "
        "float_param1=0.5 bool_param1=1");
    Begin({{}, {}}, {{}});
    // The inner Act runs first and its result triggers the outer one. Each ship loses 300, but
    // bool_param1=1 counts just the host's own loss: 700 + 0.5 x 300 = 850.
    Act({2}, Own(0), {&Own(0)}, Act({1}, Foe(0), {&Own(0), &Own(1)}));
    ExpectNear(OwnHp(), {850, 700});
}

TEST_F(HealingActionsTest, HitPointsCanBeLevelledOrSwappedUpToTheMaximum) {
    const auto wound = [&] {
        Own(0).SetCurrentHp(900), Foe(0).InstantKill(), Foe(1).SetCurrentHp(300), Foe(2).SetCurrentHp(800);
    };
    // Levelling raises living foes to the highest among them: 800 is capped at 500 for the ship
    // with that maximum, and 100 becomes 300 despite the heal modifier. In a swap both living foes
    // receive the host's old 900, again capped, and the host gets 300. Sunk ships take no part,
    // and with no living foe the host keeps its points.
    Check("", {}, {{}, {.hp = 500}, {}},
          {
              {"levelled", "type=77", {900, 0, 500, 800}, wound},
              {"exactly",
               "type=77",
               {900, 0, 300, 300},
               [&] { wound(), Foe(2).SetCurrentHp(100), SetAttribute(Foe(2), Attr::HEAL_TOKEN_RES_MODIFIER, 2); }},
              {"swapped", "type=79", {300, 0, 500, 900}, wound},
              {"with nobody", "type=79", {900, 0, 0, 0}, [&] { wound(), Foe(1).InstantKill(), Foe(2).InstantKill(); }},
          });
}

TEST_F(HealingActionsTest, HealsCanRestoreTheReducedMaximumHitPoints) {
    Rows(
        "skill_action id=1 type=83 float_param1=300\n buff_info id=1 tag=1;32\n"
        "skill_action id=2 type=29 float_param1=100\n skill_action id=3 type=69 float_param1=0.5 float_param2=1\n"
        "skill_action id=4 type=69 float_param1=0.5 float_param2=0\n"
        "skill_component id=2 skill_action=2\n skill_component id=3 skill_action=3;4\n"
        "skill_info id=1 skill_target=2 skill_components=2;3\n skill_info id=2 skill_target=2 skill_components=3");
    Begin({{}}, {{}, {}});
    // The buff shields this ship from losing maximum hit points, so the hint appears once, for the
    // other foe.
    Give(Foe(1), 1);
    Act({1}, Own(0), Foe(0).OwnSide());
    ExpectNear(FoeHp(), {700, 1000});
    EXPECT_EQ(hints, std::vector<std::string>{"LOC_BATTLELOG_DECREASE_MAXHP"});

    Foe(0).SetCurrentHp(100);
    // The heal of 100 gives half of itself back to the maximum, 700 + 50 = 750. Just one of the
    // two type=69 rows, which differ in float_param2, adds its share.
    Use(Own(0), 1);
    EXPECT_EQ(Foe(0).GetRealMaxHp(), 750);
    // Skill 2 does not heal by itself, so the damage info supplies the amount: 0.5 x 60 = 30 for
    // life steal. The same 60 as torpedo damage restores nothing.
    Use(Own(0), 2, {.damageInfo = DamageInfo{.DamageType = DamageType::DtLifeSteal, .Target = &Foe(0), .Damage = 60}});
    EXPECT_EQ(Foe(0).GetRealMaxHp(), 780);
    Use(Own(0), 2, {.damageInfo = DamageInfo{.DamageType = DamageType::DtTorpedo, .Target = &Foe(0), .Damage = 60}});
    EXPECT_EQ(Foe(0).GetRealMaxHp(), 780);
}

TEST_F(HealingActionsTest, ExtraTurnsComeBeforeTheFastestShip) {
    Rows(
        "skill_action id=1 type=19 int_param1=2 int_param4=1\n skill_action id=2 type=78 int_param1=7\n"
        "skill_component id=2 skill_action=2\n skill_info id=60 type=1 skill_target=1 passive_trigger_time=60 "
        "skill_components=2");
    Begin({{.speed = 1, .skills = {60}}}, {{}});
    // The extra turns go to the host although the foe is the target. Skill 60 fires once for the
    // whole grant, not once per turn, hence 1000 - 7 = 993.
    Act({1}, Own(0), {&Foe(0)});
    EXPECT_EQ(Own(0).GetCurrentHp(), 993);
    for (ShipObject* expected : {&Own(0), &Own(0), &Foe(0)}) EXPECT_EQ(GamePlay().ChooseNextActShip(), expected);
}
