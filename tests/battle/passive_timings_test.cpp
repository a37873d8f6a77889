// Which events trigger which passives, and when the passives run.
#include "battle/battle_test.h"

class PassiveTimingsTest : public BattleTest {
protected:
    static constexpr int kTimings = 63, kFirstProbe = 100;

    // Each ship gets a passive for each timing, which only starts its cooldown.
    void BeginWithProbes() {
        std::vector<int> ids;
        for (int timing = 0; timing < kTimings; ++timing) {
            ids.push_back(kFirstProbe + timing);
            Rows(fmt::format("skill_info id={} type=1 passive_trigger_time={} CD_turns=9", ids.back(), timing));
        }
        Begin({{}, {}}, {{}, {}});
        for (ShipObject* ship : FourShips()) ship->SkillManager().AddForeignSkills(ids);
    }

    Ships FourShips() const { return {&Own(0), &Own(1), &Foe(0), &Foe(1)}; }

    void ForgetTimings() const {
        for (ShipObject* ship : FourShips()) ship->SkillManager().ResetSkills();
    }

    std::string Timings() const {
        std::string text;
        for (const ShipObject* ship : FourShips()) {
            if (ship != &Own(0)) text += "|";
            for (const BattleSkillData* skill : ship->SkillManager().BattleSkills())
                if (skill->CurrentCD > 0) text += fmt::format("{} ", skill->Id() - kFirstProbe);
        }
        return text;
    }

    // The first enemy has this skill, which deals 10 to its attacker after a second.
    void BeginWithAnswer(const std::string& columns) {
        Rows("skill_action id=1 type=78 int_param1=10 action_time=1\n skill_component id=1 skill_action=1");
        Rows("skill_info id=1 type=1 skill_target=3 skill_components=1 " + columns);
        Begin({{}}, {{.skills = {1}}});
    }
};

TEST_F(PassiveTimingsTest, EachEventTriggersItsPassives) {
    const auto buff = [&](ShipObject& caster, int id = 1) { Own(0).BuffManager().AddBuff(&Own(0), &caster, id, 2); };
    const auto taken = [&](AttackResultPerTarget what) {
        Foe(0).TriggerPassiveOnTokenDamageWhenActionEnd(nullptr, what);
    };
    const auto apply = [&](DamageInfo info, ShipObject& source) { info.Target->TakeHealOrDamage(info, &source); };
    const struct {
        const char* what;
        std::function<void()> happen;
        const char* timings;  // of the first and second own ship, then the first and second enemy
    } cases[] = {
        {"an attack", [&] { Act({1}, Own(0), {&Foe(0)}); }, "5 6 37 40 ||1 3 4 38 44 45 |45 "},
        {"a deadly one", [&] { Foe(0).SetCurrentHp(5), Act({1}, Own(0), {&Foe(0)}); },
         "5 6 13 33 37 40 47 |33 |2 12 |43 "},
        {"out of turn", [&] { Act({1}, Own(1), {&Foe(0)}); }, "|5 37 40 |1 3 4 38 44 45 |45 "},
        {"a fire", [&] { Use(Own(0), 1); }, "5 6 37 40 ||1 3 4 38 |"},
        {"a blocked hit", [&] { taken({.TotalRealDamageBeforeBlock = 5, .IsDirectlyAttacked = true}); }, "||1 45 |45 "},
        {"critical, not direct", [&] { taken({.TotalRealDamage = 5, .CriticalCount = 1}); }, "||4 9 44 45 |45 "},
        {"a critical kill", [&] { apply({.Target = &Foe(0), .IsCritical = true, .Damage = 1000}, Own(1)); },
         "33 |33 46 47 |2 12 |43 "},
        {"an instant kill", [&] { Foe(0).InstantKill(); }, "33 |33 ||43 "},
        {"a second kill", [&] { Foe(0).InstantKill(), ForgetTimings(), Foe(1).InstantKill(); }, "|||"},
        {"a revival", [&] { Foe(0).InstantKill(), ForgetTimings(), Foe(0).ShipRevive(1, 0); }, "54 |54 |55 |53 "},
        {"a heal", [&] { apply({.Target = &Own(0), .IsHeal = true, .Damage = 1}, Own(1)); }, "31 |31 51 |32 |32 "},
        {"an ally's buff", [&] { buff(Own(1)); }, "14 56 |41 |42 |42 "},
        {"an enemy's buff", [&] { buff(Foe(1)); }, "14 57 |41 |42 |42 "},
        {"removing it", [&] { buff(Foe(1)), ForgetTimings(), Own(0).BuffManager().RemoveBuff({}); }, "15 |||36 "},
        {"replacing it", [&] { buff(Foe(1)), ForgetTimings(), buff(Own(1), 2); }, "14 56 |41 |42 |42 "},
        {"clearing all", [&] { buff(Foe(1)), ForgetTimings(), Own(0).BuffManager().ClearAllBuff(); }, "|||"},
        {"a hidden buff", [&] { Own(0).BuffManager().AddHiddenBuff(&Own(1), 1); }, "|||"},
        {"a rising bar", [&] { Own(1).ChangeActionBar(0.1f, false, 1), Own(0).ChangeActionBar(-0.1f, false, 1); },
         "|61 ||"},
    };
    for (const auto& c : cases) {
        Rows(R"(skill_action id=1 type=78 int_param1=10
                skill_component id=1 skill_action=1
                skill_info id=1 skill_target=2 skill_components=1 damage_type=6
                buff_info id=1 tag=1 overlap_type=1
                buff_info id=2 tag=1 overlap_type=1 overlap_priority=1)");
        BeginWithProbes();
        c.happen();
        EXPECT_EQ(Timings(), c.timings) << c.what;
    }
}

TEST_F(PassiveTimingsTest, PendingPassivesRunInReverseImmediateOnesInOrder) {
    for (const auto& [timing, expected] : std::map<int, std::vector<int>>{{7, {2, 1, 3}}, {2, {1, 2, 3}}}) {
        Rows("skill_action id=1 type=33\n skill_component id=1 skill_action=1\n buff_info id=1 tag=1 skill_id=3");
        for (const int id : {1, 2, 3})
            Rows(fmt::format("skill_info id={} type=1 passive_trigger_time={} CD_turns={}", id, timing, id));
        Begin({{.skills = {1, 2}}}, {{}});
        const BattleSkillData* skills[] = {&SkillOf(Own(0), 1), &SkillOf(Own(0), 2),
                                           Give(Own(0), 1)->RelatedPassiveSkill()};
        std::vector<int> order;
        Own(0).SkillManager().OnSkillCdChangedListener.Append(this, [&] {
            for (const BattleSkillData* skill : skills)
                if (skill->CurrentCD > 0 && !std::ranges::count(order, skill->Id())) order.push_back(skill->Id());
        });
        Own(0).Trigger(Timing(7));
        Hit(Own(0), 1000);
        EXPECT_EQ(order, expected) << timing;
    }
}

TEST_F(PassiveTimingsTest, APassiveThatWaitsRunsAfterTheActionUnlessTheTurnIsEnding) {
    for (const auto& [timing, waits] : std::map<int, bool>{{7, true}, {20, false}, {26, false}}) {
        SCOPED_TRACE(timing);
        BeginWithAnswer(fmt::format("passive_trigger_time={} passive_action_wait=1", timing));
        Batch passives;
        Foe(0).Trigger(Timing(timing), {}, &passives);
        EXPECT_EQ(passives.IsRunning(), !waits);
        if (waits) Foe(0).Trigger(Timing(timing));  // it only becomes pending once
        Pass(2);
        EXPECT_FALSE(passives.IsRunning());
        EXPECT_EQ(Own(0).GetCurrentHp(), waits ? 1000 : 990);

        const Task<> pending = GamePlay().TriggerPendingSkills();
        EXPECT_EQ(pending.IsDone(), !waits);
        Pass(3);
        EXPECT_EQ(Own(0).GetCurrentHp(), 990);
    }
}

TEST_F(PassiveTimingsTest, ASunkShipsPassiveStillRunsAfterTheAction) {
    BeginWithAnswer("passive_trigger_time=12 passive_action_wait=1");
    Hit(Foe(0), 1000);
    GamePlay().TriggerPendingSkills();
    Pass(2);
    EXPECT_EQ(Own(0).GetCurrentHp(), 990);
}

TEST_F(PassiveTimingsTest, TheOncePerWaveLimitOnlyHoldsForImmediatePassives) {
    BeginWithAnswer("passive_trigger_time=2 passive_trigger_limit=1");
    const auto hpAfterTwice = [&](auto moment) { return moment(), moment(), Pass(2), Own(0).GetCurrentHp(); };
    const auto atOnce = [&] { Foe(0).SkillManager().TriggerPassiveOnAttackedBeforeDamage(Timing(2), {}); };
    EXPECT_EQ(hpAfterTwice(atOnce), 990);
    EXPECT_EQ(hpAfterTwice([&] { Foe(0).Trigger(Timing(2)); }), 970);
    Battle().LevelController().RoundController().StartNextRound();
    EXPECT_EQ(hpAfterTwice(atOnce), 960);
}
