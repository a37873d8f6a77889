#include "battle/data/attack_effect_configs.h"
#include "battle/hp_cases.h"

using DamageActionsTest = HpCasesTest;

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

TEST_F(DamageActionsTest, DirectDamageRollsHitAndCriticalHit) {
    const auto evade = [&] { SetAttribute(Foe(0), Attr::EVADE, 1); };
    const auto critical = [&] { SetAttribute(Own(0), Attr::CRIT, 1); };
    const auto shield = [&] { Give(Foe(0), 1, 2, 30); };
    Check("buff_info id=1 tag=1\n buff_info id=2 tag=1;17", {}, {{}},
          {
              {"plain", "type=1 int_param3=1", {1000, 900}},
              {"plain knows no modifier",
               "type=1 int_param3=1",
               {1000, 900},
               [&] { SetAttribute(Own(0), Attr::DMG_MODIFIER, 2); }},
              {"evaded", "type=1 int_param3=1", {1000, 1000}, evade},
              {"cannot miss", "type=1 int_param1=1 int_param3=1", {1000, 900}, evade},
              {"critical", "type=1 int_param3=1", {1000, 850}, critical},
              {"cannot be critical", "type=1 int_param2=1 int_param3=1", {1000, 900}, critical},
              {"a shield", "type=1 int_param3=1", {1000, 930}, shield},
              {"past a shield", "type=1 int_param3=1", {1000, 900}, [&] { shield(), Give(Own(0), 2); }},
              {"direct damage feeds life steal",
               "type=1 int_param3=1",
               {550, 900},
               [&] { Own(0).SetCurrentHp(500), SetAttribute(Own(0), Attr::BATTLE_LIFE_STEAL_MODIFIER, 0.5f); }},
              {"other damage does not, even if critical",
               "type=1 int_param3=1 int_param4=1",
               {500, 850},
               [&] {
                   critical(), Own(0).SetCurrentHp(500), SetAttribute(Own(0), Attr::BATTLE_LIFE_STEAL_MODIFIER, 0.5f);
               }},
          });
}

TEST_F(DamageActionsTest, DirectDamageComesAtTheTimesOfItsAsset) {
    File(AttackEffectPath("Thrice"), "DirectlyDamageConfig { TriggerTime = [ 0, 0.95, 0.45 ] }");
    Rows(
        "skill_action id=1 type=1 int_param1=1 int_param3=1 string_param=Thrice\n skill_component id=1 skill_action=1\n"
        "skill_info id=1 skill_target=2 skill_components=1 damage_base=1001 damage_type=5");
    Begin({{.skills = {1}}}, {{.defense = 3000}});
    bool hasEnded = false;
    SkillOf(Own(0), 1).UseSkill({}, Guard(this, [&](SharedResult) { hasEnded = true; }));

    EXPECT_EQ(Foe(0).GetCurrentHp(), 900);
    Pass(0.9f);
    EXPECT_EQ(Foe(0).GetCurrentHp(), 800);
    EXPECT_FALSE(hasEnded);
    Pass(0.1f);
    EXPECT_EQ(Foe(0).GetCurrentHp(), 700);
    EXPECT_TRUE(hasEnded);
}

TEST_F(DamageActionsTest, ExtraDamageDependsOnMaximumOrLostHitPoints) {
    const auto wound = [&] { Foe(0).SetCurrentHp(700), Hit(Foe(0), 100); };
    Check("buff_info id=1 tag=1;56\n skill_info id=5", {}, {{.skills = {5}}},
          {
              {"a share", "type=53 float_param1=0.1", {1000, 900}},
              {"of the cut maximum", "type=53 float_param1=0.1", {1000, 720}, [&] { Foe(0).DecreaseMaxHp(200); }},
              {"resisted",
               "type=53 float_param1=0.1",
               {1000, 925},
               [&] { SetAttribute(Foe(0), Attr::BATTLE_RES_DMG_BY_MAX_HP, 0.25f); }},
              {"capped",
               "type=53 float_param1=0.1",
               {1000, 960},
               [&] { SetAttribute(Foe(0), Attr::BATTLE_EXTRA_DAMAGE_CAP, 40); }},
              {"too small for a cap",
               "type=53 float_param1=0.1",
               {1000, 900},
               [&] { SetAttribute(Foe(0), Attr::BATTLE_EXTRA_DAMAGE_CAP, 0.01f); }},
              {"rebounds",
               "type=53 float_param1=0.1",
               {950, 900},
               [&] { SetAttribute(Foe(0), Attr::REBOUND_DAMAGE_RATIO, 0.5f); }},
              {"spared", "type=53 float_param1=0.1", {1000, 1000}, [&] { Give(Foe(0), 1); }},
              {"unless all skills are blocked",
               "type=53 float_param1=0.1",
               {1000, 900},
               [&] { Give(Foe(0), 1), SkillOf(Foe(0), 5).SetIsBlocked(true); }},
              {"half of the 400 lost", "type=80 float_param1=0.5 float_param2=3", {1000, 400}, wound},
              {"at most 1.5 times the last hit", "type=80 float_param1=0.5 float_param2=1.5", {1000, 450}, wound},
              {"past defence",
               "type=80 float_param1=0.5 float_param2=3 bool_param1=1",
               {1000, 400},
               [&] { wound(), SetAttribute(Foe(0), Attr::DEFENSE, 3000); }},
              {"nothing without a last hit",
               "type=80 float_param1=0.5 float_param2=3",
               {1000, 600},
               [&] { Foe(0).SetCurrentHp(600); }},
          });
}

TEST_F(DamageActionsTest, AnExtraHitWakesThePassivesOfTheTargetAndOfItsSide) {
    Rows(
        "skill_action id=1 type=53 float_param1=0.1\n skill_action id=2 type=78 int_param1=7\n"
        "skill_component id=2 skill_action=2\n"
        "skill_info id=29 type=1 skill_target=1 passive_trigger_time=29 skill_components=2\n"
        "skill_info id=62 type=1 skill_target=1 passive_trigger_time=62 skill_components=2");
    Begin({{}}, {{.skills = {29, 62}}, {.skills = {29, 62}}});
    Act({1}, Own(0), {&Foe(0)});
    ExpectNear(FoeHp(), {886, 993});
}

TEST_F(DamageActionsTest, DetonatedBuffsDealTheDamageOfTheirRemainingTurns) {
    const std::string rows =
        "skill_action id=7 type=9 int_param1=1 float_param1=-0.04\n skill_component id=7 skill_action=7\n"
        "skill_info id=7 type=1 skill_target=1 passive_trigger_time=19 skill_components=7\n"
        "buff_info id=1 tag=2;4 skill_id=7 overlap_type=1\n buff_info id=2 tag=2;4 skill_id=7 overlap_type=2\n"
        "buff_info id=3 tag=2;45 skill_id=7 overlap_type=3\n buff_info id=4 tag=2;4 overlap_type=4";
    const std::vector<TestShip> foes{{}, {.hp = 2000}, {}};
    Check(rows, {}, foes,
          {
              {"a burn without a skill", "type=65", {1000, 1000, 2000, 1000}, [&] { Give(Foe(0), 4); }},
              {"resisted",
               "type=65",
               {1000, 960, 2000, 1000},
               [&] { Give(Foe(0), 1), SetAttribute(Foe(0), Attr::DMG_RES_FIRE_MODIFIER, 0.5f); }},
              {"two burns, five turns",
               "type=65",
               {1000, 800, 2000, 1000},
               [&] { Give(Foe(0), 1, 2), Give(Foe(0), 2, 3); }},
          });
    EXPECT_TRUE(Foe(0).BuffManager().HasBuffWithId(1));
    EXPECT_FALSE(Foe(0).BuffManager().HasBuffWithId(2));

    Rows(rows + "\nskill_action id=1 type=70");
    Begin({{}}, foes);
    Give(Foe(0), 3, 2);
    Give(Foe(1), 3, 5);
    const SharedResult result = Act({1}, Own(0), {&Foe(0)});
    ExpectNear(FoeHp(), {920, 1840, 920});
    EXPECT_EQ(result->AttackResults.HitCount, 6);
    EXPECT_FALSE(Foe(0).BuffManager().HasBuffWithId(3));
    EXPECT_TRUE(Foe(1).BuffManager().HasBuffWithId(3));
}

TEST_F(DamageActionsTest, AnInstantKillPicksItsShipsAndSetsTheMultiplier) {
    Check("", {}, {{}, {.id = 7}, {.id = 7}},
          {
              {"all", "type=46", {1000, 0, 0, 0}},
              {"a kind", "type=46 int_param1=7", {1000, 1000, 0, 0}},
              {"the first of a kind", "type=46 int_param1=7 int_param3=1", {1000, 1000, 0, 1000}},
              {"the sunk do not count", "type=46 int_param3=1", {1000, 0, 0, 1000}, [&] { Foe(0).InstantKill(); }},
          });
    Check("", {}, {{}, {.summonGroup = 3}, {.summonGroup = 4}},
          {{"a group", "type=46 int_param2=3", {1000, 1000, 0, 1000}}});

    for (const auto& [columns, hp] : {std::pair{"", 800}, {"int_param5=1 float_param1=0.25", 850}}) {
        Rows(fmt::format("skill_action id=1 type=46 {}\n skill_action id=2 type=8 int_param4=1 float_param1=-100",
                         columns));
        Begin({{}}, {{}, {}});
        Act({1, 2}, Own(0), Foe(0).OwnSide());
        EXPECT_EQ(Own(0).GetCurrentHp(), hp);
    }
}
