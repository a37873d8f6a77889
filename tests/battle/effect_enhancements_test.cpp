#include "battle/battle_test.h"
#include "battle/skills/conditions/skill_condition_base.h"
#include "battle/skills/enhancements/skill_passive_enhance_base.h"

// The first own ship has the enhancement in skill 20. Skill 1 is its default skill, 2 another one, 11 a count skill.
class EffectEnhancementsTest : public BattleTest {
protected:
    static constexpr int kFire = 1, kFlood = 2, kShield = 3, kFixedFire = 4;
    static constexpr int kForDamage = 28, kForHeals = 34, kForShields = 35, kForDurations = 39;

    void BeginWith(const std::string& columns, int timing = 0) {
        Rows(R"(buff_info id=1 tag=2;4 same_buff_type=1
                buff_info id=2 tag=2;5
                buff_info id=3 tag=1
                buff_info id=4 tag=2;4;24
                skill_component id=1
                skill_info id=1 skill_target=2 skill_components=1 damage_base=1001
                skill_info id=2 skill_target=2 skill_components=1 damage_base=1001 CD_turns=2
                skill_count_info id=1 max_value=9 default_value=1
                skill_info id=11 type=3 count_id=1)");
        Rows(fmt::format("skill_info id=20 type=1 passive_enhance=1 passive_trigger_time={}", timing));
        Rows("skill_passive_enhance id=1 " + columns);
        Begin({{.skills = {1, 2, 11, 20}}, {}}, {{.rarity = 3}, {.rarity = 4}, {.enemyClass = EnemyClass::Boss}, {}});
    }

    float DamageOf(int skillId, int foe = 0) {  // 100 without the enhancement
        return SkillUse(SkillOf(Own(0), skillId), {}).GetSkillDamageForCurrentTarget(Foe(foe));
    }
};

TEST_F(EffectEnhancementsTest, TagsOnlyApplyWhileTheirSkillIsNotBlocked) {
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

TEST_F(EffectEnhancementsTest, AntiTagsKeepBuffsOff) {
    const struct {
        const char* columns;
        bool firstFireLands, secondFireLands;
    } cases[] = {
        {"type=1 int_param2=4", false, false},
        {"type=33 int_param2=4 float_param1=1", false, true},  // a chance only succeeds once per wave
        {"type=33 int_param2=4 float_param1=0", true, true},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.columns);
        BeginWith(c.columns);
        const Random::State dice = Random::Instance().state;
        EXPECT_TRUE(Give(Own(0), kFlood));
        EXPECT_TRUE(Random::Instance().state == dice) << "it has rolled for another tag";
        EXPECT_EQ(Give(Own(0), kFire) != nullptr, c.firstFireLands);
        EXPECT_EQ(Give(Own(0), kFire) != nullptr, c.secondFireLands);
    }
}

TEST_F(EffectEnhancementsTest, ReachingACountGivesAPermanentTag) {
    for (const auto& [range, isWatched] : {std::pair("", true), std::pair("int_param3=12 int_param4=19", false)}) {
        BeginWith(fmt::format("type=32 int_param1=3 int_param2=15 {}", range));
        for (const auto& [count, hasTag] : {std::pair(2, false), std::pair(3, true), std::pair(1, true)}) {
            SkillOf(Own(0), 11).CurCount = count;
            SkillOf(Own(0), 11).AsPassive()->ChangeCountValue(true);
            EXPECT_EQ(Own(0).HasStateTag(StateTagType::Unkillable), hasTag && isWatched) << count;
        }
    }
}

TEST_F(EffectEnhancementsTest, ExtraDamageDependsOnTheTargetsBuffs) {
    const struct {
        const char* columns;
        float onBurning, onOther;  // a target with three stacks of fire and a flood; one with one stack
    } cases[] = {
        {"type=5 float_param1=0.25", 125, 125},
        {"type=39 float_param1=0.25 int_param1=1", 175, 125},
        {"type=39 float_param1=0.25 int_param2=2", 150, 125},
        {"type=39 float_param1=0.25 int_param1=1 long_param1=48", 200, 125},
        {"type=39 float_param1=0.25 int_param1=1 float_param2=1 int_param3=3 int_param4=2", 125, 100},
        {"type=39 float_param1=0.25", 100, 100},
    };
    for (const auto& c : cases) {
        BeginWith(c.columns, kForDamage);
        for (const int buff : {kFire, kFire, kFire, kFlood}) Give(Foe(0), buff);
        Give(Foe(1), kFire);
        EXPECT_EQ(DamageOf(1, 0), c.onBurning) << c.columns;
        EXPECT_EQ(DamageOf(1, 1), c.onOther) << c.columns;
    }
}

TEST_F(EffectEnhancementsTest, TheDefaultSkillGrowsWithItsUses) {
    BeginWith("type=19 float_param1=0.1 float_param2=0.25", kForDamage);
    for (const float damage : {100, 110, 120, 125, 125}) {
        EXPECT_FLOAT_EQ(DamageOf(1), damage);
        EXPECT_EQ(DamageOf(2), 100);
        Use(Own(0), 1);
        Use(Own(0), 2);
    }
}

TEST_F(EffectEnhancementsTest, DamageGrowsWithOwnKillsInItsMode) {
    for (const auto& [mode, counts] : {std::pair(0, true), std::pair(7, true), std::pair(1, false)}) {
        BeginWith(fmt::format("type=20 float_param1=0.5 float_param2=0.75 int_param2={}", mode), kForDamage);
        Foe(1).ShipDie(&Own(1), true);
        Foe(2).ShipDie(&Own(0), true);
        EXPECT_EQ(DamageOf(2), counts ? 150 : 100);
        Foe(3).ShipDie(&Own(0), true);
        EXPECT_EQ(DamageOf(2), counts ? 175 : 100);
    }
}

TEST_F(EffectEnhancementsTest, TheOwnShieldAddsToAHit) {
    BeginWith("type=40 float_param1=0.5", kForDamage);
    Give(Own(0), kShield, 2, 300);
    EXPECT_EQ(Hit(Foe(0), 100, &Own(0)).RealDamage, 250);
}

TEST_F(EffectEnhancementsTest, AttackersThatMeetAConditionDealLessDamage) {
    Rows("skill_condition id=1 type=33 int_param1=2");
    BeginWith("type=29 int_param1=1 float_param1=-0.3");
    EXPECT_EQ(Hit(Own(0), 100, &Foe(2)).RealDamage, 70);
    EXPECT_EQ(Hit(Own(0), 100, &Foe(0)).RealDamage, 100);
    EXPECT_EQ(Hit(Own(0), 100, nullptr).RealDamage, 100);
    Foe(2).InstantKill();
    EXPECT_EQ(Hit(Own(0), 100, &Foe(2)).RealDamage, 100);

    BeginWith("type=29 int_param1=1 float_param1=-0.3");
    EXPECT_EQ(Hit(Own(0), 100, &Foe(2)).RealDamage, 100) << "there is no such condition";
}

TEST_F(EffectEnhancementsTest, TheHostTakesAShareOfWhatHitsAnAlly) {
    const struct {
        const char* columns;
        std::vector<float> hp;  // after two hits of 200, each with twice the normal damage
    } cases[] = {
        {"type=21 float_param1=0.25", {900, 700}},
        {"type=21 float_param1=0.25 int_param1=1", {950, 650}},
        {"type=22 float_param1=0.25 int_param1=1", {950, 650}},
        {"type=22 float_param1=0.25", {1000, 600}},  // only works as the skill of a buff
    };
    for (const auto& c : cases) {
        BeginWith(c.columns);
        for (int i = 0; i < 2; ++i) {
            DamageInfo hit{
                .Target = &Own(1), .IsHit = true, .IsCritical = true, .IsDirectlyAttacked = true, .CritDamageRatio = 2};
            hit.SetDamage(200);
            Own(1).OnDirectlyHit(hit, &Foe(0), 0);
        }
        EXPECT_EQ(OwnHp(), c.hp) << c.columns;
    }

    Rows("buff_info id=9 tag=1;53 skill_id=20");
    BeginWith("type=22 float_param1=0.25");
    Own(1).BuffManager().AddBuff(&Own(1), &Own(0), 9, 2);
    Hit(Own(1), 200, &Foe(0));
    EXPECT_EQ(OwnHp(), (std::vector<float>{950, 850}));
}

TEST_F(EffectEnhancementsTest, HealsShieldsAndAurasAreStrengthened) {
    BeginWith("type=15 float_param1=0.5", kForHeals);
    Own(1).SetCurrentHp(100);
    DamageInfo heal{.Target = &Own(1), .IsHeal = true};
    heal.SetDamage(200);
    Own(1).TakeHealOrDamage(heal, &Own(0));
    EXPECT_EQ(Own(1).GetCurrentHp(), 400);

    BeginWith("type=16 float_param1=0.5", kForShields);
    Give(Own(0), kShield, 2, 200);
    EXPECT_EQ(Own(0).GetCurrentShield(), 300);

    for (const int type : {34, 35}) {
        BeginWith(fmt::format("type={} float_param1=0.5", type));
        EXPECT_EQ(Own(0).SkillManager().GetExtraAura(), type == 34 ? 0.5f : 0);
        EXPECT_EQ(Own(0).SkillManager().GetEnemyDecayAura(), type == 35 ? 0.5f : 0);
    }
}

TEST_F(EffectEnhancementsTest, BuffsOfTheGivenKindLastLonger) {
    const struct {
        const char* columns;
        std::vector<int> turns;  // for a fire, a flood, and a fire that cannot be extended
    } cases[] = {
        {"int_param2=2 int_param3=4", {2, 5, 2}},
        {"int_param3=2", {5, 5, 2}},
        {"int_param3=2 long_param1=32", {5, 2, 2}},
        {"", {2, 2, 2}},
    };
    for (const auto& c : cases) {
        BeginWith(fmt::format("type=18 int_param1=3 {}", c.columns), kForDurations);
        std::vector<int> turns;
        for (const int id : {kFire, kFlood, kFixedFire}) {
            BattleBuff* buff = Give(Foe(0), id);
            Own(0).SkillManager().TryExtendBuffDuration(buff);
            turns.push_back(buff->LeftDuration());
        }
        EXPECT_EQ(turns, c.turns) << c.columns;
    }
}

TEST_F(EffectEnhancementsTest, TheCapOnABuffsDamageFollowsItsCastersRarity) {
    BeginWith("type=9 int_param2=5 int_param3=20 int_param4=30");
    const auto capOf = [&](int buffId, ShipObject* caster) {
        return Own(0).SkillManager().GetPassiveBuffDamageCap(Own(0).BuffManager().AddBuff(&Own(0), caster, buffId, 2));
    };
    EXPECT_EQ(capOf(kFlood, &Foe(0)), 20);
    EXPECT_EQ(capOf(kFlood, &Foe(1)), 30);
    EXPECT_EQ(capOf(kFlood, nullptr), 20);
    EXPECT_EQ(capOf(kFire, &Foe(1)), 0);
}

TEST_F(EffectEnhancementsTest, ComponentsThatAddCertainBuffsGetABetterChance) {
    const struct {
        const char* columns;
        std::vector<bool> isRaised;  // for components that add a fire, a flood, both, and a shield
    } cases[] = {
        {"type=24 int_param2=2", {true, true, true, false}},
        {"type=24 int_param1=3", {false, false, false, true}},
        {"type=24 int_param1=3 long_param1=32", {false, true, true, false}},
        {"type=24 int_param2=4 long_param1=32", {true, false, true, false}},
        {"type=24", {false, false, false, false}},
        {"type=25 int_param2=4", {false, true, false, false}},
        {"type=25 int_param1=2", {true, false, false, false}},
    };
    for (const auto& c : cases) {
        Rows(R"(skill_condition id=1 type=3 float_param1=-1
                skill_action id=1 type=2 int_param1=1
                skill_action id=2 type=2 int_param1=2
                skill_action id=3 type=2 int_param1=3
                skill_component id=2 skill_condition=1 skill_action=1
                skill_component id=3 skill_condition=1 skill_action=2
                skill_component id=4 skill_condition=1 skill_action=2;1
                skill_component id=5 skill_condition=1 skill_action=3
                skill_info id=3 skill_components=2;3;4;5)");
        BeginWith(fmt::format("{} float_param1=2", c.columns));
        std::vector<bool> isRaised;
        for (const auto& component : BattleSkillData::CreateBattleSkill(3, &Own(0).SkillManager())->ComponentList()) {
            std::optional<Ships> none;
            isRaised.push_back(component->Conditions()[0]->Ask(none));
        }
        EXPECT_EQ(isRaised, c.isRaised) << c.columns;
    }
}

TEST_F(EffectEnhancementsTest, EveryTypeCanBeMade) {
    for (int type = 0; type < 41; ++type) EXPECT_TRUE(EnhancementFamily::Has(EnhanceType(type))) << type;
}
