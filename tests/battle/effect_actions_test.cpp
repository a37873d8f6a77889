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

TEST_F(EffectActionsTest, ARandomActionRunsSoManyOthersAndCountsThemOnce) {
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

// Skill 1 takes 350 from the first own ship alone, skill 2 hits all. The bars stand at 500, and gains count double.
TEST_F(EffectActionsTest, TheBarAnswersAnAttack) {
    const struct {
        const char* action;
        int attack, host;
        float bar;
        size_t hints;
    } cases[] = {
        {"type=44 float_param1=0.05 float_param2=0.1", 1, 0, 800, 1},
        {"type=44 float_param1=-0.05 float_param2=0.1", 1, 0, 350, 1},
        {"type=44 float_param1=0.05 float_param2=0.1", 1, 1, 500, 0},
        {"type=44 float_param1=0.05", 1, 0, 500, 0},
        {"type=54 float_param1=0.2 float_param2=-0.1", 2, 0, 900, 1},
        {"type=54 float_param1=0.2 float_param2=-0.1", 1, 0, 400, 1},
        {"type=54 float_param1=0.2 float_param2=-0.1", 0, 0, 400, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        Rows(
            fmt::format("skill_action id=1 type=1 int_param1=1 int_param3=1\n skill_action id=2 {}\n skill_component "
                        "id=1 skill_action=1\n"
                        "skill_info id=1 skill_target=2 skill_components=1 damage_base=1001\n"
                        "skill_info id=2 skill_target=3 skill_components=1 damage_base=1001",
                        c.action));
        Begin({{}, {}}, {{.attack = 350}});
        ShipObject& host = Own(c.host);
        host.SetActionValue(500);
        SetAttribute(host, Attr::ACTION_BAR_ENHANCE, 2);
        Act({2}, host, {&Foe(0)}, c.attack ? Use(Foe(0), c.attack, {.targets = Ships{&Own(0)}}) : nullptr);
        EXPECT_NEAR(host.ActionValue(), c.bar, 0.01);
        EXPECT_EQ(hints.size(), c.hints);
    }
}

}  // namespace
