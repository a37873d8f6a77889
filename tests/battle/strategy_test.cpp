// Automatic selection of skills and targets.
#include "battle/battle_test.h"

// Skill 1 is the default skill. The first enemy is ordinary, the second a damaged red boss, the third is sunk.
class StrategyTest : public BattleTest {
protected:
    using Choice = std::pair<int, int>;  // skill id and slot of the target

    // The rule becomes the only one in Rules.asset, and entriesBefore is put ahead of the list
    // entry that points to that file. Entries passed in must therefore end with a comma.
    void BeginWith(const std::string& rule, const std::string& entriesBefore = "") {
        File("Assets/InnerResources/Prefab/Battle/Strategy/CommonStrategy.asset",
             "BattleStrategyConfigListAsset { BattleStrategyList = [ " + entriesBefore +
                 R"({ StrategyAsset = "Rules.asset" } ] })");
        File("Rules.asset", "BattleStrategyConfigAsset { RuleList = [ { " + rule + " } ] }");
        Rows(R"(buff_info id=1 tag=1
                buff_info id=2 tag=2;4
                skill_info id=1 skill_target=2
                skill_info id=2 skill_target=2 CD_turns=2 skill_tags=7 skill_intensity=9 damage_base=1001 damage_percent=1
                skill_info id=3 skill_target=2 CD_turns=4 skill_tags=7;8
                skill_info id=4 skill_target=2 CD_turns=4 skill_tags=9 default_CD_turn=1
                skill_info id=5 type=1
                skill_info id=6 skill_target=9 CD_turns=1)");
        Begin({{.hp = 900, .skills = {1, 2, 5, 3, 4, 6}, .color = 3}},
              {{.defense = 20, .skills = {1, 2}, .color = 2, .shipType = 1, .rarity = 2},
               {.hp = 4000, .defense = 30, .color = 1, .shipType = 3, .rarity = 5, .enemyClass = EnemyClass::Boss},
               {.shipType = 1},
               {.hp = 500, .defense = 10, .rarity = 1}});
        // 1600 of 4000 is 40 percent, so the boss has the most HP of the enemies but the lowest
        // share of its maximum. The tests for HP and for HP percent rely on this difference.
        Foe(1).SetCurrentHp(1600);
        Foe(2).InstantKill();
        Give(Foe(1), 2);
        Give(Foe(3), 1);
    }

    // Returns what the listener saw at the moment a target was selected. If nothing is chosen the
    // listener stays silent and the result is {0, 0}, which is no skill of these rows.
    Choice Choose(ShipObject& ship) {
        Choice choice;
        Hub().OnCurrentActingShipSelectedTargetListener.Set(this, [&](ShipObject* target) {
            choice = {ship.SkillManager().CurrentSelectedSkill()->Id(), target->SlotIndexOnBattleField};
        });
        ship.AutoSelectSkillAndTarget();
        return choice;
    }
};

TEST_F(StrategyTest, ARuleNeedsItsConditions) {
    const std::string all = "ConditionGroupInfoType = AllOfGroup, ";
    const std::string hp = "ConditionType = HpCondition, ", dead = "ConditionType = DeadShipCountCondition, ",
                      alive = "ConditionType = AliveShipCountCondition, ",
                      buffs = "ConditionType = SpecifiedBuffCountCondition, BuffCondition = ",
                      ships = "ConditionType = ShipType, ShipCondition = ",
                      sky = "ConditionType = TimeAndWeatherCondition, WeatherCondition = ";
    // One matching ship is enough unless AllOfGroup is given; there the sunk enemy is the one not
    // above 0.1. Counts add up over the group: one own ship and three enemies afloat make 4. Buff
    // tags are given as bits, so tags 2 and 4 of buff 2 are the masks 4 and 16. Mask 2 is tag 1,
    // which is on another ship, so [2, 16] fails. Time and weather are compared only if their
    // Check flag is set.
    const std::pair<std::string, bool> cases[] = {
        {hp + "HpCondition = { CompareInfo = { CompareType = Equal, ComparePercentValue = 0.4 } }", true},
        {hp + all + "HpCondition = { CompareInfo = { CompareType = Greater, ComparePercentValue = 0.1 } }", false},
        {hp + "ConditionGroupType = CurrentActing", false},
        {dead + "ConditionGroupType = RivalGroup", true},
        {dead + "ConditionGroupType = SelfGroup", false},
        {dead + "DeadShipCondition = { CompareInfo = { CompareType = GreaterEqual, CompareIntValue = 2 } }", false},
        {alive + all + "ConditionGroupType = SelfGroup", true},
        {alive + all + "ConditionGroupType = AllGroups", false},
        {alive + "ConditionGroupType = SelfGroup", false},
        {alive + "ConditionGroupType = AllGroups, AliveShipCondition = { CompareInfo = { CompareType = Equal, "
                 "CompareIntValue = 4 } }",
         true},
        {buffs + "{ AllBuffId = [1, 2], AnyBuffId = [1] }", false},
        {buffs + "{ AnyBuffId = [1, 2], CompareInfo = { CompareType = Equal, CompareIntValue = 2 } }", true},
        {buffs + "{ AllBuffTagMasks = [4, 16] }", true},
        {buffs + "{ AllBuffTagMasks = [2, 16] }", false},
        {buffs + "{ AnyBuffTagMasks = [32, 16] }", true},
        {buffs + "{ AnyBuffTagMasks = [32] }", false},
        {ships + "{ ShipType = 1, CompareInfo = { CompareType = Equal, CompareIntValue = 2 } }", true},
        {ships + "{ ShipType = 3, ShipColorType = 2 }", false},
        {ships + "{ ShipId = 102, ShipColorType = 2 }", true},
        {sky + "{ TimeType = 3, WeatherType = 3 }", true},
        {sky + "{ CheckTime = true, TimeType = 3 }", false},
        {sky + "{ CheckWeather = true, WeatherType = 3 }", false},
    };
    for (const auto& [condition, holds] : cases) {
        BeginWith("Conditions = [ { " + condition + " } ], PickSkill = { SkillId = 2 }");
        // If the condition fails, the only rule is skipped and the default skill 1 is used.
        EXPECT_EQ(Choose(Own(0)).first, holds ? 2 : 1) << condition;
    }
}

TEST_F(StrategyTest, ARulePicksAmongTheReadySkills) {
    // Skills 2 and 3 share tag 7. The longer cooldown favours 3, but priority goes first and
    // favours 2 with its intensity of 9. Skill 4 starts on cooldown, so a rule that names it goes
    // on to its tags, or to the default skill if no other skill has them. SkillIndex counts from 1
    // in the order in which the ship lists its skills: 1, 2, 5, 3, 4, 6.
    const std::pair<std::string, int> cases[] = {
        {"AnySkillTags = [8, 7], MoreCooldownFirst = false, HighPriorityFirst = false", 2},
        {"AnySkillTags = [7], MoreCooldownFirst = true, HighPriorityFirst = false", 3},
        {"AnySkillTags = [7], MoreCooldownFirst = true, HighPriorityFirst = true", 2},
        {"AllSkillTags = [7, 8]", 3},
        {"SkillId = 4, AnySkillTags = [8]", 3},
        {"AnySkillTags = [9]", 1},
        {"SkillIndex = 4", 3},  // the passive has a button too
        {"SkillIndex = 3", 1},  // but cannot be selected
        {"SkillIndex = 5", 4},  // even during its cooldown
        {"SkillIndex = 9", 1},
        {"SkillId = 6", 1},  // there is no ship to revive
    };
    for (const auto& [pick, skill] : cases) {
        BeginWith("PickSkill = { " + pick + " }");
        EXPECT_EQ(Choose(Own(0)).first, skill) << pick;
    }
    BeginWith("PickSkill = { AnySkillTags = [7] }");
    Own(0).SkillManager().ForbidSkills = {2};
    EXPECT_EQ(Choose(Own(0)).first, 3);
}

TEST_F(StrategyTest, ARuleNarrowsItsTargets) {
    // Later priorities only break ties: slots 0 and 3 are both at 100 percent, and LessHp then
    // takes 3. OnlyNonBoss excludes the boss as a requirement, but not in the priority list.
    // OnlyHigherHp compares with the 900 HP of the acting ship, which rules out slot 3 with its
    // 500 and leaves slot 0 as the weaker of the rest.
    const std::pair<std::string, int> cases[] = {
        {"[HighRarity]", 1},
        {"[LowRarity]", 3},
        {"[MoreHp]", 1},
        {"[LessHp]", 3},
        {"[LessHpPercent]", 1},
        {"[MoreHpPercent, LessHp]", 3},
        {"[StrongAttack]", 1},
        {"[HigherDamage]", 3},
        {"[MoreBuff]", 3},
        {"[MoreDebuff]", 1},
        {"[BossFirst]", 1},
        {"[HighLevel, OnlyNonBoss, MoreHp]", 1},
        {"[StrongAttack], RequirementList = [OnlyNonBoss]", 3},  // no strong target left, so avoids the weak one
        {"[LessHp], RequirementList = [OnlyHigherHp]", 0},
    };
    for (const auto& [pick, slot] : cases) {
        BeginWith("PickSkill = { SkillId = 2 }, PickTarget = { PriorityList = " + pick + " }");
        EXPECT_EQ(Choose(Own(0)), Choice(2, slot)) << pick;
    }
    // The rule of the last case is still loaded and chose slot 0, so slot 1 can only come from the
    // focus.
    GamePlay().SetCurrentFocusTarget(&Foe(1));
    EXPECT_EQ(Choose(Own(0)), Choice(2, 1));
}

TEST_F(StrategyTest, FirstMatchingScenarioDecidesForThePlayersShips) {
    for (const int mode : {protocol::BattleModeCampaign, protocol::BattleModeTutorial}) {
        // The entry put in front has a scenario but no strategy. In a campaign it matches, ends
        // the search and leaves the player's ship with its default skill. The tutorial entry
        // doesn't match, so the rules after it apply. Enemies get skill 2 either way. The doubled
        // braces are fmt's escape for single ones.
        BeginWith("PickSkill = { SkillId = 2 }",
                  fmt::format("{{ Scenario = {{ SpecifiedBattleMode = true, BattleMode = {} }} }}, ", mode));
        EXPECT_EQ(Choose(Own(0)).first, mode == protocol::BattleModeCampaign ? 1 : 2);
        EXPECT_EQ(Choose(Foe(0)).first, 2);
    }
}

TEST_F(StrategyTest, WithoutADefaultSkillOrATargetNothingIsChosen) {
    BeginWith("PickSkill = { SkillId = 9 }");
    // The boss was given no skills, so there is no default to fall back on. The first enemy does
    // have skill 1, but its only possible target has just been sunk.
    EXPECT_FALSE(Foe(1).AutoSelectSkillAndTarget());
    Own(0).InstantKill();
    EXPECT_FALSE(Foe(0).AutoSelectSkillAndTarget());
}
