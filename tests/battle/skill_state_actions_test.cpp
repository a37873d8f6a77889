#include "battle/action_test.h"

using SkillStateActionsTest = ActionTest;

TEST_F(SkillStateActionsTest, BuffDurationsChange) {
    const struct {
        const char* action;
        Texts buffs;
        const char* hints;
    } cases[] = {
        {"int_param2=1 int_param3=2", {"1:2", "1:4 2:2 3:2"}, "1+BUFFTIME_INCREASE"},
        {"int_param1=1 int_param3=-1 int_param4=1", {"1:1", "1:2 2:2 3:2"}, "0-BUFFTIME_DECREASE"},
        {"int_param2=2 int_param3=-2", {"1:2", "1:2"}, "1+DEBUFFTIME_DECREASE 1+DEBUFFTIME_DECREASE"},
        {"int_param1=3 int_param3=1", {"1:2", "1:2 2:2 3:3"}, "1-DEBUFFTIME_INCREASE"},
        {"int_param2=2 int_param3=0 int_param5=1", {"1:2", "1:2 2:2 3:2"}, "1+DEBUFFTIME_DECREASE"},
        {"int_param3=1", {"1:2", "1:2 2:2 3:2"}, ""},
        {"int_param1=99 int_param3=1", {"1:2", "1:2 2:2 3:2"}, ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        Rows("buff_info id=1 tag=1\n buff_info id=2 tag=2\n buff_info id=3 tag=2");
        BeginWith(fmt::format("type=18 {}", c.action), {{}}, {{}});
        Give(Own(0), 1);
        for (const int id : {1, 2, 3}) Give(Foe(0), id);
        NextTurn(Own(0));

        Run(Foes());
        EXPECT_EQ(BuffsOfAll(), c.buffs);
        EXPECT_EQ(Hints(), c.hints);
    }
}

// The host has two count skills: the first at 2 of 3, the second at 0. So does the first of three targets, two of which
// have the host's colour. A star marks blocked skills.
TEST_F(SkillStateActionsTest, SkillCountsChange) {
    const struct {
        const char* what;
        const char* action;
        const char *host, *target;
        int announced;
        float multiplier = 1;
    } cases[] = {
        {"blocked until it is full", "type=57 int_param1=1 int_param2=2", "2 0*", "3 2*", 2},
        {"full", "type=57 int_param1=1 int_param2=9 int_param3=12 int_param4=20", "2 0*", "2 5", 1},
        {"empty, and half a range is none", "type=57 int_param2=5 int_param3=12", "2 0*", "0* 0*", 2},
        {"no direction", "type=57 int_param1=2 int_param2=1", "2 0*", "2 0*", 2},
        {"for each target", "type=68 int_param1=1 int_param2=1", "3 3*", "2 0*", 6},
        {"for each of its colour", "type=73 int_param1=1 int_param2=1 int_param5=1", "3 2*", "2 0*", 4},
        {"for each of another", "type=73 int_param2=1", "1 0*", "2 0*", 2},
        {"set", "type=58 int_param1=4", "2 0*", "3 4", 2},
        {"set to 0, in silence", "type=58 int_param3=11 int_param4=11", "2 0*", "0 0*", 0},
        {"the last count multiplies", "type=59", "2 0*", "2 0*", 0, 0},
    };
    const auto countsOf = [](const ShipObject& ship) {
        const BattleSkillData &first = SkillOf(ship, 11), &second = SkillOf(ship, 12);
        return fmt::format("{}{} {}{}", first.CurCount, first.IsBlocked() ? "*" : "", second.CurCount,
                           second.IsBlocked() ? "*" : "");
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows(R"(skill_info id=11 type=3 count_id=1
                skill_info id=12 type=3 count_id=2
                skill_count_info id=1 max_value=3 default_value=2
                skill_count_info id=2 max_value=5)");
        const TestShip counting{.skills = {11, 12}, .color = kRed};
        BeginWith(c.action, {counting}, {counting, {.color = kRed}, {.color = kBlue}});
        int announced = 0;
        Hub().OnUseSkillListener.Append(this, [&] { ++announced; });

        Run(Foes());
        EXPECT_EQ(countsOf(Own(0)), c.host);
        EXPECT_EQ(countsOf(Foe(0)), c.target);
        EXPECT_EQ(announced, c.announced);
        EXPECT_EQ(use->MultipleValue, c.multiplier);
    }
}

TEST_F(SkillStateActionsTest, ASkillCountBecomesTheMultiplier) {
    Rows(R"(skill_info id=11 type=3 count_id=1
            skill_count_info id=1 max_value=3 default_value=2
            skill_action id=2 type=71 int_param1=7 int_param2=8
            skill_action id=3 type=71 int_param2=9
            skill_action id=4 type=72)");
    BeginWith("type=59 int_param5=1 float_param1=0.25", {{.skills = {11}}}, {{}});
    Run(Foes());
    EXPECT_EQ(use->MultipleValue, 1.5f);

    for (const auto& [action, forbidden] : {std::pair{2, std::vector{7, 8}}, {3, {9}}, {4, {}}}) {
        Act({action}, Own(0), Foes());
        EXPECT_EQ(Own(0).SkillManager().ForbidSkills, forbidden);
    }
}

// Each ship has two skills with a cooldown of 5, currently at 3 and 1; the action's own skill is at 4.
TEST_F(SkillStateActionsTest, CooldownsChange) {
    const auto nothing = [] {};
    const auto firstRefuses = [&] { Give(Foe(0), 1); };
    const auto secondIsWeak = [&] { HitWeakly(Foe(1)); };
    const struct {
        const char* what;
        const char* action;
        Preparation prepare;
        const char* cooldowns;  // the action's skill, the host, the two targets
        const char* hints;
        Texts failures = {};
        int turnsPut = 0;
    } cases[] = {
        {"shorter, whatever the tag", "type=14 int_param1=-2", firstRefuses, "4 31 10 10",
         "1+CD_DECREASE 2+CD_DECREASE"},
        {"longer", "type=14 int_param1=1", firstRefuses, "4 31 31 42", "2-CD_INCREASE", {"1 debuff blocked"}},
        {"one skill of the host", "type=14 int_param1=1 int_param4=1 int_param5=12", nothing, "4 32 31 31",
         "0-CD_INCREASE"},
        {"its own skill", "type=14 int_param1=-1 int_param2=1", nothing, "3 31 31 31", "0+CD_DECREASE"},
        {"not after a weak hit", "type=14 int_param1=-1 int_param2=1", secondIsWeak, "4 31 31 31", ""},
        {"no change", "type=14", nothing, "4 31 31 31", ""},
        {"reset of its own skill", "type=26 int_param2=1", nothing, "0 31 00 00",
         "0+CD_DECREASE 1+CD_DECREASE 2+CD_DECREASE"},
        {"of the host's active ones", "type=26 int_param5=1", secondIsWeak, "4 01 00 31", "1+CD_DECREASE"},
        {"of the one at an index", "type=26 int_param4=1", secondIsWeak, "4 30 00 31", "0+CD_DECREASE 1+CD_DECREASE"},
        {"an index beyond the list", "type=26 int_param4=2", secondIsWeak, "4 31 00 31", "1+CD_DECREASE"},
        {"put on cooldown", "type=27", nothing, "4 31 55 55", "1-CD_INCREASE 2-CD_INCREASE", {}, 12},
        {"blocked and resisted",
         "type=27",
         [&] { firstRefuses(), Foe(1).Data().SetShipBasicAttribute(Attr::EVA_DEBUFF, 5); },
         "4 31 31 31",
         "",
         {"1 debuff blocked", "2 debuff resisted"}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows(R"(skill_info id=11 CD_turns=5 default_CD_turn=3
                skill_info id=12 type=1 CD_turns=5 default_CD_turn=1
                buff_info id=1 tag=1;42)");
        BeginWith(c.action, {{.skills = {11, 12}, .color = kRed}},
                  {{.skills = {11, 12}}, {.skills = {11, 12}, .color = kBlue}});
        use->skill.CurrentCD = 4;
        c.prepare();

        EXPECT_EQ(Run(Foes()).AddSkillCDCountValue, c.turnsPut);
        std::string cooldowns = std::to_string(use->skill.CurrentCD);
        for (const ShipObject* ship : {&Own(0), &Foe(0), &Foe(1)})
            cooldowns += fmt::format(" {}{}", SkillOf(*ship, 11).CurrentCD, SkillOf(*ship, 12).CurrentCD);
        EXPECT_EQ(cooldowns, c.cooldowns);
        EXPECT_EQ(Hints(), c.hints);
        EXPECT_EQ(failures, c.failures);
    }
}

TEST_F(SkillStateActionsTest, ARandomResetAffectsTheGivenNumberOfCooldowns) {
    for (const int id : {11, 12, 13, 14}) Rows(fmt::format("skill_info id={} CD_turns=1 default_CD_turn=1", id));
    BeginWith("type=26 int_param3=3 int_param5=1", {{.skills = {11, 12, 13, 14}}}, {{}});
    Run({&Own(0)});
    EXPECT_EQ(SumOf(Own(0).SkillManager().BattleSkills(), &BattleSkillData::CurrentCD), 1);
    EXPECT_EQ(Hints(), "");
}

TEST_F(SkillStateActionsTest, CooldownsBecomeTheMultiplier) {
    for (const auto& [action, damage] :
         {std::pair{"type=66", 400.0f}, {"type=67 int_param5=1 float_param1=0.1", 160.0f}}) {
        Rows("skill_info id=11 CD_turns=5 default_CD_turn=2");
        BeginWith(action, {{.skills = {11}}}, {{.skills = {11}}, {.skills = {11}}});
        LastResult().AddSkillCDCountValue = 6;
        use->SetMultipleValueByTarget(&Foe(0), 9);
        Run(Foes());
        EXPECT_FLOAT_EQ(use->GetSkillDamageForCurrentTarget(Foe(0)), damage) << action;
    }
}

TEST_F(SkillStateActionsTest, TheWeatherChangesAndAnItemAttackOnlyWaits) {
    Rows("weather_info id=3 weather_type=2 prefab=Rain");
    BeginWith("type=21 int_param1=3 string_param=Clouds", {{}}, {{}});
    Run(Foes());
    EXPECT_EQ(Battle().WeatherController().CurrentWeatherType(), 2);
    EXPECT_EQ(Hints(), "0=WEATHER");

    BeginWith("type=24 action_time=1", {{}}, {{}});
    Start(Foes());
    EXPECT_TRUE(IsRunning());
    Pass(1.5f);
    EXPECT_FALSE(IsRunning());
}

// The first target has taken 100 in the last step, 300 in the whole use and 400 in the trigger; the second only burns.
TEST_F(SkillStateActionsTest, MaximumHitPointsAreReduced) {
    const struct {
        const char* action;
        Numbers hp;  // the third is protected
    } cases[] = {
        {"type=37 float_param1=0.125", {875, 875, 1000}}, {"type=37 float_param1=0.125 int_param5=1", {750, 750, 1000}},
        {"type=37 float_param1=0.9", {500, 500, 1000}},   {"type=36 float_param1=0.5", {950, 1000, 1000}},
        {"type=35 float_param1=0.5", {850, 1000, 1000}},  {"type=81 float_param1=0.5", {800, 1000, 1000}},
    };
    const auto record = [&](SkillActionResult& result, float damage) {
        for (ShipObject* foe : Foes()) {
            DamageInfo hit{.Target = foe, .IsHit = true, .IsDirectlyAttacked = foe != &Foe(1)};
            hit.SetDamage(damage);
            result.AttackResults.UpdateResult(hit);
        }
    };
    for (const auto& c : cases) {
        Rows("buff_info id=1 tag=1;32");
        BeginWith(c.action, {{.hp = 2000}}, {{}, {}, {}});
        Give(Foe(2), 1);
        record(LastResult(), 100);
        record(*use->result, 300);
        record(*(use->request.actionResultForTrigger = std::make_shared<SkillActionResult>()), 400);
        Run(Foes());
        EXPECT_EQ(FoeHp(), c.hp) << c.action;
    }
}
