/*
 * Runs single action rows that make ships act out of turn: revivals, summons, assists, reuse of
 * skills and counter-attacks. Most tests loop over a table of cases; for each they write the skill
 * rows, begin a new battle with the action under test, prepare the ships and start the action.
 * They then advance time and compare hit points, statistics, hints and whether the action still
 * runs. The rows have to be written before the battle begins, and buffs or sinkings applied after
 * it.
 */
#include "base/log_watch.h"
#include "battle/action_test.h"
#include "battle/skills/actions/action_run.h"

class FollowUpActionsTest : public ActionTest {
protected:
    // Skill 11 deals the ship's attack after a second, without random factors; skill 12 deals three times as much.
    void Guns() {
        // Both skills share component 11 and so the same one-second action. They differ in
        // damage_percent and CD_turns: with the usual attack of 100 they deal 100 and 300.
        Rows(R"(skill_info id=11 skill_target=2 skill_components=11 damage_base=1001 attack_type=1 damage_type=1
                skill_info id=12 skill_target=2 skill_components=11 damage_base=1001 attack_type=1 damage_type=1 damage_percent=3 CD_turns=3
                skill_component id=11 skill_action=11
                skill_action id=11 type=1 int_param1=1 int_param2=1 int_param3=1 action_time=1
                buff_info id=1 tag=2;8
                buff_info id=2 tag=2;7
                buff_info id=3 tag=2;10)");
    }
    // Ids of the buff_info rows above, so Guns() has to run before one of these is given to a
    // ship.
    static constexpr int kStun = 1, kChaos = 2, kTrueChaos = 3;

    // Skill 13 counter-attacks the attacker.
    void Counter(const std::string& columns = "") {
        Rows(R"(skill_info id=13 type=1 skill_target=15 passive_trigger_time=1 skill_components=13
                skill_component id=13 skill_action=13)");
        // The counter-attack strikes with the ship's default skill, so a ship that carries skill
        // 13 needs a gun skill as well.
        Rows("skill_action id=13 type=28 " + columns);
    }
};

TEST_F(FollowUpActionsTest, SunkShipsAreRevived) {
    const struct {
        const char* what;
        const char* action;
        Numbers hpAtOnce, hpAfterTheAction;  // the host, an ally, one that must stay sunk, and one alive
        float barOfAlly;
        int revived;
    } cases[] = {
        {"all that may",
         "int_param1=1 float_param1=0.25 float_param2=0.5",
         {0, 500, 0, 1000},
         {250, 500, 0, 1000},
         500,
         2},
        {"with one point at least", "int_param1=1", {0, 1, 0, 1000}, {1, 1, 0, 1000}, 0, 2},
        {"only the host", "int_param1=1 int_param4=1 float_param1=0.5", {0, 0, 0, 1000}, {500, 0, 0, 1000}, 0, 1},
        {"nobody without the mode", "float_param1=0.5", {0, 0, 0, 1000}, {0, 0, 0, 1000}, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows("buff_info id=1 tag=1;41");
        BeginWith(fmt::format("type=17 {}", c.action), {{}, {.hp = 2000}, {}, {}}, {{}});
        // Ship 2 is sunk by the carrier of this buff and stays sunk even when all that may are
        // revived. The two InstantKill calls name no killer, so ships 0 and 1 remain eligible. In
        // the first case the ally gets 0.25 x 2000 = 500 points.
        Give(Foe(0), 1);
        Own(0).InstantKill();
        Own(1).InstantKill();
        Hit(Own(2), 5000, &Foe(0));

        EXPECT_EQ(Run(Own(0).OwnSide()).RevivedTargetsCount(), c.revived);
        EXPECT_EQ(OwnHp(), c.hpAtOnce);
        EXPECT_EQ(Own(1).ActionValue(), c.barOfAlly);
        // The ally is back as soon as the action has run, but the host's own revival is only noted
        // and takes effect here. The action's count of revived targets includes the host already.
        GamePlay().TriggerPendingRevive();
        EXPECT_EQ(OwnHp(), c.hpAfterTheAction);
    }
}

// Slots marked "s" contain a sunk ship of the summon group.
TEST_F(FollowUpActionsTest, SummonsFillFreeSlots) {
    const struct {
        std::string slots;
        int group, wanted;
        // The number afloat is read right after the start and the number loaded after 2.4 s; waits
        // tells whether the action still runs at that moment.
        int afloat, loaded;
        bool waits;
    } cases[] = {
        {"xxsxsx", 7, 3, 6, 2, true},   {"xxsxsx", 7, 1, 5, 1, true},  {"xxsxsx", 7, 0, 4, 0, false},
        {"xxsxsx", 7, -1, 4, 0, false}, {"xxsxsx", 8, 2, 4, 0, false}, {"xxxxxx", 7, 2, 6, 0, false},
        {"sxxxxx", 7, 1, 5, 0, false},  {"sxxsxx", 7, 2, 5, 1, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("{} of group {} into {}", c.wanted, c.group, c.slots));
        std::vector<TestShip> ships;
        for (const char slot : c.slots) ships.push_back({.summonGroup = slot == 's' ? 7 : 0});
        BeginWith(fmt::format("type=45 int_param1={} int_param2={}", c.group, c.wanted), ships, {{}});
        // The ships of the group must sink first, because a summon takes the place of a sunk
        // member. With "xxsxsx" four stay afloat, and a wish for three still brings just two back.
        // A sunk host in slot 0 is not replaced.
        for (ShipObject* ship : Own(0).OwnSide())
            if (ship->Data().SummonGroup() != 0) ship->InstantKill();
        int loaded = 0;
        Hub().OnShipLoadedListener.Append(this, [&] { ++loaded; });

        Start(Foes());
        // A summoned ship counts as alive at once, while its loading is reported later, between
        // 1.4 s and 2.4 s.
        EXPECT_EQ(Own(0).Group().AliveCount(), c.afloat);
        Step(1.4f);
        EXPECT_EQ(loaded, 0);
        Step(1);
        EXPECT_EQ(loaded, c.loaded);
        EXPECT_EQ(IsRunning(), c.waits);
        Step(0.2f);
        EXPECT_FALSE(IsRunning());
    }
}

TEST_F(FollowUpActionsTest, TeammatesAssist) {
    const struct {
        const char* what;
        const char* action;
        Preparation prepare;
        int attacks;
        float damage;
    } cases[] = {
        {"one, unless the row says", "", [] {}, 1, 100},
        {"all three, more weakly", "int_param1=5 float_param1=0.5", [] {}, 3, 150},
        {"not the stunned or the sunk", "int_param1=5", [&] { Give(Own(1), kStun), Own(2).InstantKill(); }, 1, 100},
        {"nobody", "int_param1=5", [&] { Give(Own(1), kStun), Give(Own(2), kChaos), Give(Own(3), kTrueChaos); }, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Guns();
        Counter();
        // Skill 12 stands first in the list, yet an assist deals the 100 of skill 11, not 300.
        // Three helpers at half strength make 3 x 50 = 150.
        const TestShip gunner{.skills = {12, 11}};
        BeginWith(fmt::format("type=13 {}", c.action), {gunner, gunner, gunner, gunner}, {{}, {.skills = {11, 13}}});
        // Assists go to the selected target, not to the one passed to Start, so ship 0 of the foes
        // must stay at 1000.
        GamePlay().CurrentSelectedActionTarget = &Foe(1);
        c.prepare();

        Start({&Foe(0)});
        EXPECT_EQ(IsRunning(), c.attacks > 0);
        Pass(1.2f);  // at the same time
        EXPECT_FALSE(IsRunning());
        EXPECT_EQ(FoeHp(), (Numbers{1000, 1000 - c.damage}));
        EXPECT_EQ(use->components.back().ComponentActionResults.AttackResults.TotalRealDamage, c.damage);
        EXPECT_EQ(std::ranges::count(hints, "LOC_BATTLELOG_ASSISTATTACK"), c.attacks);
        EXPECT_EQ(SumOf(Own(0).OwnSide(), [](ShipObject* ship) { return ship->StatisticsInfo().totalDirectDamage; }),
                  c.damage);
        // The target carries a counter-attack skill, but an assist must not set it off.
        EXPECT_FALSE(Foe(1).isCounterAttack);
    }
}

TEST_F(FollowUpActionsTest, TheHostUsesAnotherSkill) {
    const struct {
        const char* what;
        const char* action;
        bool isStunned;
        // Damage from type=15 counts in the action's own result and starts the cooldown of the
        // skill used. With type=16 the skill is named by id: its damage reaches the target and the
        // host's statistics, but not the result, and the host's own skill 12 keeps a cooldown of
        // 0.
        float damage, damageInResult;
        int cooldown;
    } cases[] = {
        {"its default skill", "type=15", false, 100, 100, 0},
        {"its second", "type=15 int_param1=2", false, 300, 300, 3},
        {"a third that it lacks", "type=15 int_param1=3", false, 0, 0, 0},
        {"none when stunned", "type=15", true, 0, 0, 0},
        {"one of the action's own", "type=16 int_param1=12", false, 300, 0, 0},
        {"nor that when stunned", "type=16 int_param1=12", true, 0, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Guns();
        BeginWith(c.action, {{.skills = {11, 12}}}, {{}, {}});
        if (c.isStunned) Give(Own(0), kStun);

        EXPECT_EQ(Run({&Foe(1)}).AttackResults.TotalRealDamage, c.damageInResult);
        EXPECT_EQ(FoeHp(), (Numbers{1000, 1000 - c.damage}));
        EXPECT_EQ(SkillOf(Own(0), 12).CurrentCD, c.cooldown);
        EXPECT_EQ(Own(0).StatisticsInfo().totalDirectDamage, c.damage);
    }
}

TEST_F(FollowUpActionsTest, BrokenAndEndlessSkillsEnd) {
    ExpectError("there is no skill 77");
    BeginWith("type=16 int_param1=77", {{}}, {{}});
    Run(Foes());

    ExpectError("Skill 900 contains itself");
    BeginWith("type=16 int_param1=900", {{}}, {{}});
    Run(Foes());

    // The default skill uses the default skill, at once or after a wait.
    for (const float wait : {0.0f, 0.1f}) {
        Rows(fmt::format(R"(skill_info id=11 skill_components=11
                            skill_component id=11 skill_action=11;12
                            skill_action id=11 type=78 int_param1=1
                            skill_action id=12 type=15 action_time={})",
                         wait));
        // Each use deals one point and then starts the same skill again. The chain has to stop
        // after 31 uses, with or without a wait, or Run would not return.
        BeginWith("type=15", {{.skills = {11}}}, {{}});
        Run(Foes());
        EXPECT_EQ(Foe(0).GetCurrentHp(), 1000 - 31);
    }
}

TEST_F(FollowUpActionsTest, AShipCounterAttacksUnlessItIsPrevented) {
    const struct {
        const char* what;
        const char* action;
        Preparation prepare;
        float damage;
    } cases[] = {
        {"as strong as the default skill", "", [] {}, 100},
        {"(0.5 + 0.1) x 1.2", "float_param1=0.5", [] {}, 72},
        {"stunned", "", [&] { Give(Own(0), kStun); }, 0},
        {"in chaos, without the last wait", "post_action_time=5", [&] { Give(Own(0), kChaos); }, 0},
        {"in true chaos", "", [&] { Give(Own(0), kTrueChaos); }, 0},
        {"a second one", "", [&] { Own(0).isCounterAttack = true; }, 0},
        {"after a counter-attack", "", [&] { use->request.isTriggeredByCounterAttack = true; }, 0},
        {"after an assist", "", [&] { use->request.isTriggeredByUnionAttack = true; }, 0},
        {"the attacker has sunk", "", [&] { Foe(1).ShipDie(nullptr, false); }, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Guns();
        // Skill 14 fires when its ship counter-attacks and fills a quarter of the action bar,
        // which is the 250 expected below. It shows that a prevented counter-attack triggers
        // nothing either.
        Rows(R"(skill_info id=14 type=1 skill_target=1 passive_trigger_time=59 skill_components=14
                skill_component id=14 skill_action=14
                skill_action id=14 type=7 float_param1=0.25)");
        // The two attributes count only when the row gives a ratio: 0.5 yields (0.5 + 0.1) x 1.2 =
        // 0.72, thus 72 points, while a row without one deals the plain 100.
        const std::map<Attr, float> ratios{{Attr::COUNTER_ATTACK_EXTRA_RATIO, 0.1f},
                                           {Attr::COUNTER_ATTACK_RATIO_SCALE, 1.2f}};
        BeginWith(fmt::format("type=28 {}", c.action), {{.skills = {11, 14}, .attributes = ratios}}, {{}, {}});
        c.prepare();
        // Read after the preparation, which may have sunk the attacker already.
        const float hp = Foe(1).GetCurrentHp();

        Start({&Foe(1), &Foe(0)});
        EXPECT_EQ(IsRunning(), c.damage > 0);
        EXPECT_EQ(Own(0).ActionValue(), c.damage > 0 ? 250 : 0);
        EXPECT_EQ(Hints(), c.damage > 0 ? "0+COUNTERATTACK 0+ACTIONBAR_INCREASE" : "");
        Pass(1.2f);
        EXPECT_FALSE(IsRunning());
        EXPECT_FLOAT_EQ(Foe(1).GetCurrentHp(), hp - c.damage);
        EXPECT_EQ(Foe(0).GetCurrentHp(), 1000);
    }
}

TEST_F(FollowUpActionsTest, TwoAttacksCauseOnlyOneCounterAttack) {
    Guns();
    Counter("action_time=0.5");
    Begin({{.skills = {11, 13}}}, {{.skills = {11, 13}}});
    // Both attacks start before any time passes, so the second lands while the answer to the first
    // is still waiting. The foe loses 2 x 100, the attacker 100 once. That answer is not countered
    // in turn, although the attacker has skill 13 too.
    for (int attack = 0; attack < 2; ++attack) SkillOf(Own(0), 11).UseSkill({});
    Pass(10);
    EXPECT_EQ(HpOf(FixedSide(2)), (Numbers{900, 800}));
}

TEST_F(FollowUpActionsTest, APendingRevivalDoesWithoutItsFirstWait) {
    Rows(R"(skill_info id=1 type=1 skill_target=1 passive_trigger_time=12 passive_action_wait=1 skill_components=1
            skill_component id=1 skill_action=1
            skill_action id=1 type=17 int_param1=1 int_param4=1 float_param1=0.5 pre_action_time=9)");
    Begin({{.skills = {1}}}, {{}});
    Hit(Own(0), 5000, &Foe(0));
    const Task<> pending = GamePlay().TriggerPendingSkills();
    // Two seconds cover the passive wait of 1 s but not the 9 s of pre_action_time, so the task
    // can be done only if that wait is skipped.
    Pass(2);
    EXPECT_TRUE(pending.IsDone());
    GamePlay().TriggerPendingRevive();
    EXPECT_EQ(Own(0).GetCurrentHp(), 500);
}
