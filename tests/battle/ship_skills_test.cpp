// The skills of a ship, with upgrades, cooldowns and counts.
#include "battle/battle_test.h"
#include "battle/data/local_level_configs.h"

class ShipSkillsTest : public BattleTest {
protected:
    using Numbers = std::vector<int>;

    BattleSkillManager& Manager() const { return Own(0).SkillManager(); }
    Numbers OfEachSkill(auto value) const {
        Numbers numbers;
        for (const BattleSkillData* skill : Manager().BattleSkills()) numbers.push_back(std::invoke(value, skill));
        return numbers;
    }
};

TEST_F(ShipSkillsTest, SubSkillsComeFirstAndSomeSkillsNeedAnAlly) {
    Rows(R"(skill_info id=1 CD_turns=2 passive_array=5;2
            skill_info id=2
            skill_info id=3 dependent_ship=2
            skill_info id=4 dependent_ship=101 passive_array=5
            skill_info id=5 type=1)");
    Begin({{.skills = {1, 4, 3, 2}}, {}}, {{}});
    EXPECT_EQ(OfEachSkill(&BattleSkillData::Id), (Numbers{5, 1, 3, 2}));
    EXPECT_EQ(Manager().DefaultSkill(), Manager().GetSkillAt(3));
}

TEST_F(ShipSkillsTest, EachLevelAboveTheFirstBringsAnUpgrade) {
    Rows(R"(skill_uprade id=1 damage_add=0.25 CD_reduce=1 trigger_probability_add=0.25
            skill_info id=1 skill_uprade=1;1;1 CD_turns=5 default_CD_turn=9 trigger_rate_2=0.25 damage_base=1001;2000 damage_percent=1.5)");
    Begin({{.skills = {1}, .skillLevel = 3}}, {{.attributes = {{Attr::BATTLE_RES_DMG_BY_MAX_HP, 0.75f}}}});
    BattleSkillData& skill = SkillOf(Own(0), 1);
    EXPECT_EQ((Numbers{skill.BaseCD(), skill.CurrentCD}), (Numbers{3, 3}));
    EXPECT_EQ(skill.GetTriggerRate2(), 0.75f);
    EXPECT_EQ(SkillUse(skill, {}).GetSkillDamageForCurrentTarget(Foe(0)), (150 + 250) * 1.5f);

    const TestShipSkillConfig config{.SkillCooldownOverride = true,
                                     .SkillCooldown = 1,
                                     .SkillDamagePercentOverride = true,
                                     .SkillDamagePercent = {1, 0}};
    skill.InitializeTestSkillUpgrade(config);
    EXPECT_EQ(skill.BaseCD(), 0);
    EXPECT_EQ(SkillUse(skill, {}).GetSkillDamageForCurrentTarget(Foe(0)), 150);
}

TEST_F(ShipSkillsTest, CooldownsChangeByIdForAllOrAtRandom) {
    const struct {
        int change, randomCount, skillId;
        Numbers after;  // starting with cooldowns 0 of 0, 0 of 3, 2 of 3
        int skillCount, turns;
    } cases[] = {
        {-5, 0, 3, {0, 0, 0}, 1, -2}, {1, 0, 1, {0, 0, 2}, 0, 0}, {2, 0, 0, {0, 2, 3}, 3, 3},
        {-1, 1, 0, {0, 0, 1}, 1, -1}, {1, 5, 0, {0, 1, 3}, 2, 2}, {0, 5, 0, {0, 0, 2}, 0, 0},
    };
    for (const auto& c : cases) {
        Rows("skill_info id=1\n skill_info id=2 CD_turns=3\n skill_info id=3 CD_turns=3 default_CD_turn=2");
        Begin({{.skills = {1, 2, 3}}}, {{}});
        const auto [skillCount, turns] = Manager().ChangeSkillCd(c.change, c.randomCount, c.skillId);
        EXPECT_EQ(OfEachSkill(&BattleSkillData::CurrentCD), c.after) << c.change;
        EXPECT_EQ((Numbers{skillCount, turns}), (Numbers{c.skillCount, c.turns})) << c.change;
    }
}

TEST_F(ShipSkillsTest, ATagStopsTheCooldowns) {
    Rows("skill_info id=1 CD_turns=3 default_CD_turn=3\n buff_info id=1 tag=2;49");
    Begin({{.skills = {1}}}, {{}});
    Give(Own(0), 1, 1);
    NextTurn(Own(0));
    for (const int expected : {3, 2}) {
        Own(0).UpdateOnTurnEnd();
        EXPECT_EQ(SkillOf(Own(0), 1).CurrentCD, expected);
    }
}

TEST_F(ShipSkillsTest, SkillCountsAreShownAboveZeroAndResetAfterAWave) {
    Rows(R"(skill_count_info id=1 max_value=5 default_value=0 virtual_icon=Shells
            skill_count_info id=2 max_value=5 default_value=2 virtual_icon=Planes
            skill_info id=1 type=1 count_id=1
            skill_info id=2 type=3 count_id=2
            skill_info id=3 type=3 count_id=2 dependent_ship=77)");
    Begin({{.skills = {1, 2, 3}}}, {{}});
    const auto shown = [&] {
        std::string text;
        for (const VirtualBuff& buff : Manager().GetAllVirtualBuffList())
            text += fmt::format("{} {};", buff.LeftDuration, buff.IconPathRaw);
        return text;
    };
    EXPECT_EQ(shown(), "2 Planes;");
    EXPECT_EQ(OfEachSkill(&BattleSkillData::IsBlocked), (Numbers{true, false}));

    for (BattleSkillData* skill : Manager().BattleSkills()) {
        skill->CurCount = 4;
        skill->SetIsBlocked(false);
        skill->AsPassive()->ChangeCountValue(true);
    }
    EXPECT_EQ(shown(), "4 Planes;4 Shells;");
    Manager().ResetCountOnEndTurn();
    EXPECT_EQ(shown(), "2 Planes;");
    EXPECT_EQ(OfEachSkill(&BattleSkillData::IsBlocked), (Numbers{true, false}));
}

TEST_F(ShipSkillsTest, AWeakHitMakesTheHostWeakForTheRestOfTheUse) {
    using enum BattleSkillStateOnTarget;
    Rows("skill_info id=1");
    Begin({{.skills = {1}, .color = 1}}, {{.color = 2}, {.color = 3}});
    SystemConfig::AffinityAdvantageStrongHitRate = SystemConfig::AffinityDisadvantageWeakHitRate = 1;
    SkillUse use(SkillOf(Own(0), 1), {});
    EXPECT_EQ(use.TryTriggerSkillState(&Foe(0)), Strong);
    EXPECT_EQ(use.GetCurrentSkillState(&Foe(0)), Normal);
    EXPECT_EQ(use.TryTriggerSkillState(&Foe(1)), Weak);
    use.UpdateHostSkillState();
    EXPECT_TRUE(use.CheckCurrentSkillStateIsWeak(&Own(0), false));
    EXPECT_FALSE(SkillUse(use.skill, {}).CheckCurrentSkillStateIsWeak(&Own(0), false));
}
