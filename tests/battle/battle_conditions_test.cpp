#include "battle/condition_cases.h"

// Comparisons: 0 <, 1 <=, 2 =, 3 >=, 4 >.
class BattleConditionsTest : public ConditionCasesTest {
protected:
    // Skill 1 attacks one enemy, skill 2 attacks all.
    void AttackRows() {
        Rows("skill_action id=1 type=1\n skill_component id=1 skill_action=1");
        Rows("skill_info id=1 skill_target=2 skill_components=1\n skill_info id=2 skill_target=3 skill_components=1");
    }
    PassiveMoment By(int skillId) { return {std::make_shared<SkillActionResult>(&SkillOf(Own(0), skillId))}; }
};

TEST_F(BattleConditionsTest, ConditionsOnTheTriggeringDamage) {
    const AttackResultPerTarget damage{.TotalRealDamage = 200, .TotalDirectDamage = 400};
    const PassiveMoment taken{.takenDamageInfo = &damage}, dealt{std::make_shared<SkillActionResult>()};
    const std::vector<ConditionCase> cases{
        {"type=0 int_param1=2 float_param1=400", kYes, true, &taken},
        {"type=0 int_param1=2 int_param2=1 float_param1=0.25", kYes, true, &taken},
        {"type=0 int_param1=3", kNo, false},
        {"type=30 int_param1=2 float_param1=0.5", kYes, true, &taken},
        {"type=30 int_param1=4 float_param1=0.5", kNo, false, &taken},
        {"type=30 int_param1=3", kNo, false},
        {"type=29 int_param1=3 float_param1=0.8", kYes, true, &dealt},
        {"type=29 int_param1=4 float_param1=0.8", kNo, false, &dealt},
        {"type=29 int_param1=3", kNo, false},
    };
    Check(cases, [&] {
        Begin({{}}, {{}, {.hp = 500}, {}});
        Own(0).DecreaseMaxHp(200);
        for (int i : {0, 1}) dealt.actionResult->AttackResults.PerTargetDamage.Of(&Foe(i)) = damage;
    });
}

TEST_F(BattleConditionsTest, ConditionsOnThePreviousComponent) {
    ComponentRun busy, failed, withoutTargets;
    const std::vector<ConditionCase> cases{
        {"type=6 int_param1=2 int_param2=1", kYes, true, nullptr, &busy},
        {"type=7 int_param1=2 int_param2=99", kYes, true, nullptr, &busy},
        {"type=8 int_param1=2 int_param2=2", kYes, true, nullptr, &busy},
        {"type=18 int_param1=2 int_param2=3", kYes, true, nullptr, &busy},
        {"type=8 int_param1=2", kYes, true, nullptr, &failed},
        {"type=8 int_param1=2", kNo, false},
        {"type=10 int_param2=4 int_param3=2 int_param4=2", kYes, true, nullptr, &busy},
        {"type=10 int_param1=2 int_param3=4", kNo, false, nullptr, &busy},
        {"type=10 int_param3=2", kNo, false, nullptr, &failed},
        {"type=9 int_param1=2 int_param3=2 int_param4=1", kYes, true, nullptr, &busy},
        {"type=9 int_param2=4 int_param3=4", kNo, false, nullptr, &busy},
        {"type=13", kYes, true, nullptr, &busy},
        {"type=13", kNo, false, nullptr, &failed},
        {"type=13 int_param1=1", kYes, true, nullptr, &failed},
        {"type=13 int_param1=2", kNo, false, nullptr, &failed},
        {"type=13 int_param1=1", kNo, false},
        {"type=46", kYes, true, nullptr, &busy},
        {"type=46", kNo, false, nullptr, &failed},
        {"type=46", kNo, false, nullptr, &withoutTargets},
    };
    Check(cases, [&] {
        Rows("buff_info id=1 tag=2;4\n buff_info id=2 tag=2;5");
        Begin({{}}, {{}, {}, {}});
        SkillActionResult& done = busy.ComponentActionResults;
        done.KilledTargets = busy.TargetListForActions = failed.TargetListForActions = {&Foe(0)};
        done.AttackResults.TotalRealDamage = 99.9f;
        done.AttackResults.CriticalCount = 2;
        done.AttackResults.HitCount = 3;
        done.AddedBuffs = {Give(Foe(0), 1), Give(Foe(1), 1)};
        done.DispelledBuffs = {Give(Foe(2), 2)};
        done.IsConditionsPass = withoutTargets.ComponentActionResults.IsConditionsPass = true;
    });
}

TEST_F(BattleConditionsTest, AKillTriggersLaterComponentsOfTheSameSkill) {
    // 600 for all, then 1 and 10 after a kill in the previous component, then 100 after a kill in any.
    Rows(R"(skill_action id=1 type=78 int_param1=600
            skill_action id=2 type=78 int_param1=1
            skill_action id=3 type=78 int_param1=10
            skill_action id=4 type=78 int_param1=100
            skill_condition id=1 type=6 int_param1=4
            skill_condition id=2 type=52 int_param1=4
            skill_component id=1 skill_action=1
            skill_component id=2 skill_action=2 skill_condition=1
            skill_component id=3 skill_action=3 skill_condition=1
            skill_component id=4 skill_action=4 skill_condition=2
            skill_info id=1 skill_target=3 skill_components=1;2;3;4)");
    Begin({{}}, {{.hp = 500}, {.hp = 2000}});
    Use(Own(0), 1);
    EXPECT_EQ(FoeHp(), (std::vector<float>{0, 1299}));
    Use(Own(0), 1);
    EXPECT_EQ(FoeHp(), (std::vector<float>{0, 699}));
}

TEST_F(BattleConditionsTest, ConditionsOnTheTriggeringSkill) {
    PassiveMoment single, area;
    const std::vector<ConditionCase> cases{
        {"type=32", kYes, true, &area},
        {"type=32", kNo, false, &single},
        {"type=32", kNo, false},
        {"type=34", kYes, true, &single},
        {"type=34", kNo, false, &area},
        {"type=34", kNo, false},
        {"type=47", kYes, false},
        {"type=47 int_param1=1", kYes, false, &area},
        {"type=47 int_param1=1", kNo, false},
        {"type=47 int_param1=2", kYes, false, &single},
        {"type=47 int_param1=2", kNo, false, &area},
        {"type=47 int_param1=3", kNo, false},
    };
    Check(cases, [&] {
        AttackRows();
        Begin({{.skills = {1, 2}}}, {{}, {}, {}});
        single = By(1);
        area = By(2);
    });
}

TEST_F(BattleConditionsTest, WithoutATriggerTheUsedDefaultSkillCountsAsTheTrigger) {
    AttackRows();
    Rows("skill_condition id=1 type=32");
    Begin({{.skills = {2}}}, {{}});
    EXPECT_EQ(Answer(*Make(1)), "no");
    Use(Own(0), 2);
    EXPECT_EQ(Answer(*Make(1)), "yes");
}

TEST_F(BattleConditionsTest, TheFirstHitConditionHoldsOnceForEachLivingShip) {
    AttackRows();
    Rows("skill_condition id=1 type=28\n skill_condition id=2 type=47\n skill_condition id=3 type=28 int_param1=1");
    Begin({{.skills = {1, 2}}}, {{}, {}, {}});
    Foe(2).InstantKill();
    const Ships first{&Foe(0)}, all = Own(0).RivalSide();
    for (int id : {1, 2, 3}) {
        const auto condition = Make(id);
        EXPECT_EQ(Answer(*condition, first, By(1)), "yes 0");
        EXPECT_EQ(Answer(*condition, first, By(1)), "no");
        EXPECT_EQ(Answer(*condition, first, By(2)), id == 3 ? "yes 0" : "no");
        EXPECT_EQ(Answer(*condition, all, By(1)), "yes 1 2");
        EXPECT_EQ(Answer(*condition, all, By(1)), "yes 2");
    }
}

TEST_F(BattleConditionsTest, ComponentsShareFirstHitsIfTheDefaultSkillHitsAll) {
    for (const auto& [defaultSkill, hp] : {std::pair(1, 800), std::pair(2, 900)}) {
        AttackRows();
        Rows("skill_action id=2 type=78 int_param1=100\n skill_condition id=1 type=28");
        Rows("skill_component id=2 skill_action=2 skill_condition=1");
        Rows("skill_info id=3 skill_target=3 skill_components=2;2");
        Begin({{.skills = {defaultSkill, 3}}}, {{}});
        Use(Own(0), 3);
        EXPECT_EQ(Foe(0).GetCurrentHp(), hp);
    }
}

TEST_F(BattleConditionsTest, ConditionsOnTheStateOfTheBattle) {
    // The enemies have started 0, 1 and 2 turns, the host none. Its skills 11 and 12 have counts of 4 and 2.
    const std::vector<ConditionCase> cases{
        {"type=14 int_param1=3", kYes, true},
        {"type=14 int_param1=1", kNo, false},
        {"type=22 int_param1=2", kYes, true},
        {"type=22 int_param1=3", kNo, false},
        {"type=24 int_param1=1 int_param2=1", "yes 1", false},
        {"type=24 int_param1=1", "yes 1 2", false},
        {"type=24 int_param1=3", "no", false},
        {"type=24 int_param1=0 int_param2=1 int_param3=1", kYes, true},
        {"type=24 int_param1=1 int_param3=1", kNo, false},
        {"type=51", kYes, true},
        {"type=51 int_param1=7", kYes, true},
        {"type=51 int_param1=8", kNo, false},
        {"type=41", kNo, true},
        {"type=36 int_param1=2 int_param2=2", kYes, true},
        {"type=36 int_param1=2 int_param2=2 int_param4=11", kYes, true},
        {"type=36 int_param1=2 int_param2=4 int_param3=10 int_param4=11", kYes, true},
        {"type=36 int_param1=2 int_param2=0 int_param3=20 int_param4=30", kYes, true},
    };
    Check(cases, [&] {
        Rows("weather_info id=1 weather_type=3 prefab=Rain\n skill_info id=1 CD_turns=2 default_CD_turn=1");
        Rows("skill_count_info id=1 max_value=5 default_value=4\n skill_info id=11 type=3 count_id=1");
        Rows("skill_count_info id=2 max_value=5 default_value=2\n skill_info id=12 type=3 count_id=2");
        Begin({{.skills = {11, 12, 1}}}, {{}, {.skills = {1}}, {}});
        Battle().WeatherController().ChangeCurrentWeather(1);
        Battle().WeatherController().SetCurrentDayTimeType(2);
        for (int i = 0; i < 3; ++i) Foe(i).Data().CurrentActionTurnCount = i;
        GamePlay().IsInExtraTurn = true;
        GamePlay().ExtraTurnSourceId = 7;
    });

    const std::vector<ConditionCase> whenCalm{{"type=51", kNo, false}, {"type=41", kYes, true}};
    Check(whenCalm, [&] {
        Rows("skill_info id=1 CD_turns=2");
        Begin({{}}, {{}, {.skills = {1}}, {}});
    });
}

TEST_F(BattleConditionsTest, ConditionsOnStrongAndWeakHits) {
    // The host is red: weak (2) against the blue enemy 0, strong (1) against the green enemy 1.
    const std::vector<ConditionCase> cases{
        {"type=23 int_param3=2", "yes 1 2", false},
        {"type=23 int_param1=1 int_param3=1", "yes 1", false},
        {"type=23 int_param1=1 int_param2=1 int_param3=2", kYes, true},
        {"type=23 int_param2=2 int_param3=1", kNo, false},
    };
    Check(cases, [&] {
        using enum ShipColorType;
        Rows("skill_info id=1");
        Begin({{.skills = {1}, .color = int(ShipColorRed)}},
              {{.color = int(ShipColorBlue)}, {.color = int(ShipColorGreen)}, {}});
        SystemConfig::AffinityAdvantageStrongHitRate = SystemConfig::AffinityDisadvantageWeakHitRate = 1;
        skill = &SkillOf(Own(0), 1);
        use.emplace(*skill, SkillUseRequest());
        for (ShipObject* foe : Own(0).RivalSide()) use->TryTriggerSkillState(foe);
        use->UpdateHostSkillState();
    });
    skill = nullptr;
    EXPECT_EQ(Answer(*Make(1), Own(0).RivalSide()), "no");
}

TEST_F(BattleConditionsTest, ChanceIsRolledForEachTargetStartingWithTheLast) {
    const struct {
        const char* columns;
        float rate;  // the skill's rates are 0.2 and 0.6, and its multiplier is 2
    } cases[] = {
        {"type=3 float_param1=0.3", 0.3f}, {"type=3 float_param1=-1", -1},  {"type=4 float_param2=0.001", 0.2f},
        {"type=4 float_param2=0.1", 0.4f}, {"type=5 float_param1=1", 0.6f}, {"type=5 float_param2=0.1", 0.8f},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.columns);
        Rows(fmt::format("skill_condition id=1 {}\n skill_info id=1 trigger_rate_1=0.2 trigger_rate_2=0.6", c.columns));
        Begin({{.skills = {1}}}, {{}, {}, {}});
        skill = &SkillOf(Own(0), 1);
        use.emplace(*skill, SkillUseRequest()).MultipleValue = 2;
        const auto condition = Make(1);
        for (int i = 0; i < 30; ++i) {
            const Random::State before = Random::Instance().state;
            std::string left;
            for (const char* slot : {" 2", " 1", " 0"})
                if (Roll() <= c.rate) left = slot + left;
            const bool alone = Roll() <= c.rate;

            Random::Instance().state = before;
            EXPECT_EQ(Answer(*condition, Own(0).RivalSide()), "yes" + left);
            EXPECT_EQ(Answer(*condition), alone ? "yes" : "no");
        }
    }
}
