#include <set>

#include "base/log_watch.h"
#include "battle/data/skill_effect_configs.h"
#include "battle/hp_cases.h"

namespace {

using EffectActionsTest = BattleTest;

struct ShowLog : BattleStage {
    struct Ship : ShipView {
        explicit Ship(ShowLog& log) : log(log) {}
        void PlaySkillAnimation(const std::string& state, float) override { log.shown += state + " "; }
        void PlayAvatarAnim(const std::string& state) override { log.shown += state + " "; }
        ShowLog& log;
    };
    std::unique_ptr<ShipView> CreateShipView(ShipObject&) override { return std::make_unique<Ship>(*this); }
    void PlaySkillEffect(const SkillEffectConfigBase& config, ShipObject*, const Ships& targets) override {
        shown += fmt::format("{}*{} ", config.SkillEffectPrefabPathWithoutExt(), targets.size());
    }
    std::string shown;
};

TEST_F(EffectActionsTest, AnEffectLastsAsLongAsItsAssetSays) {
    const auto log = std::make_shared<ShowLog>();
    stage = log;
    File(
        AttackEffectPath("Flare"),
        R"(SkillEffectConfigBase { AnimName = "Raise", SkillEffectPrefabPath = "Glow.prefab", ActionDurationTime = 0.95 })");
    Rows(
        "skill_action id=1 type=20 string_param=Flare\n skill_action id=2 type=75 string_param=Cheer\n"
        "skill_action id=3 type=20\n skill_component id=1 skill_action=1;3\n skill_component id=2 skill_action=2\n"
        "skill_info id=1 skill_target=3 skill_components=1;2");
    ExpectError("does not have effect config ! action id = 3");
    Begin({{.skills = {1}}}, {{}, {}});
    Foe(1).InstantKill();
    SkillOf(Own(0), 1).UseSkill({.targets = Foe(0).OwnSide()});
    Pass(0.9f);
    EXPECT_EQ(log->shown, "Raise Glow*1 ");
    Pass(0.1f);
    EXPECT_EQ(log->shown, "Raise Glow*1 Cheer ");
}

TEST_F(EffectActionsTest, ARandomActionRunsTheGivenNumberOfActions) {
    const std::pair<int, std::set<float>> cases[] = {{0, {0}}, {2, {3, 5, 6, 9, 10, 12}}, {5, {15}}};
    for (const auto& [count, expected] : cases) {
        Rows(fmt::format(
            "skill_action id=1 type=78 int_param1=1\n skill_action id=2 type=78 int_param1=2 action_time=1\n"
            "skill_action id=3 type=78 int_param1=4\n skill_action id=4 type=78 int_param1=8\n"
            "skill_action id=5 type=25 int_param1=1 int_param2=2 int_param3=3 int_param4=4 int_param5={}",
            count));
        Begin({{}}, {{}});
        std::set<float> damages;
        for (int i = 0; i < 50; ++i) damages.insert(Act({5}, Own(0), {&Foe(0)})->AttackResults.TotalRealDamage);
        EXPECT_EQ(damages, expected);
        EXPECT_EQ(Own(0).StatisticsInfo().totalDirectDamage, 1000 - Foe(0).GetCurrentHp());
    }

    ExpectError("Skill action 1 contains itself");
    Rows("skill_action id=1 type=25 int_param1=1 int_param2=2 int_param5=2\n skill_action id=2 type=78 int_param1=8");
    Begin({{}}, {{}});
    Act({1}, Own(0), {&Foe(0)});
    EXPECT_EQ(Foe(0).GetCurrentHp(), 992);
}

TEST_F(EffectActionsTest, DamageOfASkillInARandomActionCountsOnce) {
    Rows(R"(skill_action id=1 type=25 int_param1=2 int_param5=1
            skill_action id=2 type=15
            skill_info id=3 skill_target=2 skill_components=3
            skill_component id=3 skill_action=3
            skill_action id=3 type=78 int_param1=40)");
    Begin({{.skills = {3}}}, {{}});
    EXPECT_EQ(Act({1}, Own(0), {&Foe(0)})->AttackResults.TotalRealDamage, 40);
    EXPECT_EQ(Own(0).StatisticsInfo().totalDirectDamage, 40);
}

}  // namespace
