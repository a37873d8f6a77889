/*
 * Checks the actions and passives that move a ship's action bar, on which a share of 1 stands for
 * 1000 points. The tests write config rows as text, begin a battle with them, run an action or a
 * hit, and then compare bars, hints and results. Ships are listed with the own side first and the
 * foes after it.
 */
#include "battle/action_test.h"

using ActionBarActionsTest = ActionTest;

// The host's bar starts at 200, and its gains are 50 % higher. The targets' bars start at 800; the first one resists
// half of each loss.
TEST_F(ActionBarActionsTest, ActionBarsAreRaisedLoweredOrStolen) {
    const auto nothing = [] {};
    // Gives the first target buff 1, whose tags make a loss fail. Gains, sure hits and the host's
    // own losses go through all the same, as the cases show.
    const auto firstHolds = [&] { Give(Foe(0), 1); };
    const auto secondResists = [&] { Foe(1).Data().SetShipBasicAttribute(Attr::EVA_DEBUFF, 5); };
    // Prepares a change for types 62 and 63 to repeat. The second target's 1200 shows how a bar
    // above 1000 is treated: a loss of 300 counts from 1000 and leaves 700, while a gain of 100
    // leads to 1300.
    const auto after = [&](float change) {
        return [&, change] {
            const auto trigger = use->request.actionResultForTrigger = std::make_shared<SkillActionResult>();
            trigger->AddActionBarValue = trigger->ReducedActionBarValue = change;
            Foe(1).SetActionValue(1200);
        };
    };
    // Some cases in numbers: -0.3 takes 300 from the second target, but 150 from the first, which
    // resists half. With int_param1=1 the share is taken of the current bar: 0.3 of 800 is 240,
    // halved to 120, which leaves 680. A doubled gain of 0.1 is 200 points, raised by half to 300,
    // so 800 becomes 1100. The theft of 0.2 takes 100 and 200; these 300 become 450 for the host
    // and replace its 200 instead of being added.
    const struct {
        const char* what;
        const char* action;
        Preparation prepare;
        // The host, then the first and the second target.
        Numbers bars;
        // The number of the ship, a sign and the name of the hint, in the order of appearance.
        const char* hints;
        Texts failures = {};
    } cases[] = {
        {"a loss of the full bar",
         "type=7 float_param1=-0.3",
         nothing,
         {200, 650, 500},
         "1-ACTIONBAR_DECREASE 2-ACTIONBAR_DECREASE"},
        {"a loss of what is there",
         "type=7 float_param1=-0.3 int_param1=1",
         [&] { Foe(1).InstantKill(); },
         {200, 680, 800},
         "1-ACTIONBAR_DECREASE"},
        {"a multiplied gain, which no tag stops",
         "type=7 float_param1=0.1",
         [&] { firstHolds(), use->MultipleValue = 2; },
         {200, 1100, 1100},
         "1+ACTIONBAR_INCREASE 2+ACTIONBAR_INCREASE"},
        {"held and resisted",
         "type=7 float_param1=-0.3",
         [&] { firstHolds(), secondResists(); },
         {200, 800, 800},
         "1+ACTIONBAR_DECREASE_FAILED",
         {"2 debuff resisted"}},
        {"a sure hit",
         "type=7 float_param1=-0.3 bool_param2=1",
         [&] { firstHolds(), secondResists(); },
         {200, 650, 500},
         "1-ACTIONBAR_DECREASE 2-ACTIONBAR_DECREASE"},
        {"a weak hit", "type=7 float_param1=-0.3", [&] { HitWeakly(Foe(1)); }, {200, 650, 800}, "1-ACTIONBAR_DECREASE"},
        {"the host's own, in spite of the tag",
         "type=7 float_param1=-0.1 int_param4=1",
         [&] { Give(Own(0), 1); },
         {100, 800, 800},
         "0-ACTIONBAR_DECREASE"},
        {"next to nothing", "type=7", nothing, {200, 800, 800}, ""},

        {"the loot replaces the bar",
         "type=56 float_param1=0.2",
         secondResists,
         {450, 700, 600},
         "1-ACTIONBAR_DECREASE 2-ACTIONBAR_DECREASE 0+ACTIONBAR_INCREASE"},
        {"no loot",
         "type=56 float_param1=0.2",
         [&] { firstHolds(), Foe(1).Data().SetShipBasicAttribute(Attr::EVA_BUFF, 1); },
         {200, 800, 800},
         "1+ACTIONBAR_DECREASE_FAILED",
         {"2 buff resisted"}},
        {"a negative theft gives",
         "type=56 float_param1=-0.1 int_param1=1",
         [&] { HitWeakly(Foe(1)); },
         {60, 840, 800},
         "1+ACTIONBAR_INCREASE 0+ACTIONBAR_INCREASE"},
        {"a theft from the host",
         "type=56 float_param1=0.05 int_param4=1",
         nothing,
         {150, 800, 800},
         "0-ACTIONBAR_DECREASE"},

        {"a loss is repeated unresisted",
         "type=62",
         after(-300),
         {200, 500, 700},
         "1-ACTIONBAR_DECREASE 2-ACTIONBAR_DECREASE"},
        {"and so is a gain", "type=62", after(100), {200, 900, 1300}, "1-ACTIONBAR_DECREASE 2-ACTIONBAR_DECREASE"},
        {"nothing to repeat", "type=62", nothing, {200, 800, 800}, ""},
        {"the host repeats a gain", "type=63", after(100), {350, 800, 1200}, "0+ACTIONBAR_INCREASE"},
        {"or a loss, down to 0", "type=63", after(-300), {0, 800, 1200}, "0+ACTIONBAR_INCREASE"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // The buff must be known before the preparation gives it to a ship.
        Rows("buff_info id=1 tag=1;14");
        BeginWith(c.action, {{.attributes = {{Attr::ACTION_BAR_ENHANCE, 1.5f}}, .color = kRed}},
                  {{.attributes = {{Attr::BATTLE_ACTION_DECREASE_RES, 0.5f}}}, {.color = kBlue}});
        Own(0).SetActionValue(200);
        for (ShipObject* foe : Foes()) foe->SetActionValue(800);
        // Runs after the bars are set, because some preparations replace a bar or change what the
        // action finds.
        c.prepare();

        Run(Foes());
        EXPECT_EQ(BarsOfAll(), c.bars);
        EXPECT_EQ(Hints(), c.hints);
        EXPECT_EQ(failures, c.failures);
    }
}

// Every ship has a passive for each timing, which adds the buff with the timing's number to it.
TEST_F(ActionBarActionsTest, ActionBarChangesTriggerPassivesOfBothSides) {
    // The expected buffs show who reacts. Both ships of the opposing side react with 49 to a gain
    // and with 50 to a loss, while the changed ship itself reacts with 61 or 48. A loss that the
    // host causes to itself triggers nothing on its own side. Type 62 triggers the passives for a
    // loss even with a change of 0, type 63 none.
    const struct {
        const char* action;
        Texts buffs;
        // Type 7 writes the same signed change into both fields, whichever direction it has.
        float reduced, added;
    } cases[] = {
        {"type=7 float_param1=0.25", {"49:1", "49:1", "61:1", ""}, 250, 250},
        {"type=7 float_param1=-0.25", {"50:1", "50:1", "48:1", ""}, -250, -250},
        {"type=7 float_param1=-0.25 int_param4=1", {"", "", "50:1", "50:1"}, -250, -250},
        {"type=56 float_param1=0.25",
         {"50:1 61:1", "50:1", "48:1 49:1", "49:1"},
         -250,
         0},  // the gain comes after the action's end
        {"type=62", {"50:1", "50:1", "48:1", ""}, 0, 0},
        {"type=63", {"", "", "", ""}, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        // All four ships get the same passives, so a missing buff means that the timing did not
        // fire for that ship.
        const TestShip ship{.skills = {48, 49, 50, 61}};
        // The timing serves as the id of skill, component, action and buff alike, so each buff
        // found later names the timing that added it.
        for (const int timing : ship.skills)
            Rows(fmt::format(R"(skill_info id={0} type=1 skill_target=1 passive_trigger_time={0} skill_components={0}
                                skill_component id={0} skill_action={0}
                                skill_action id={0} type=2 int_param1={0} int_param2=1 bool_param2=1
                                buff_info id={0} tag=1)",
                             timing));
        BeginWith(c.action, {ship, ship}, {ship, ship});
        // Half a bar leaves room for 250 points in either direction.
        Foe(0).SetActionValue(500);
        // Types 62 and 63 look here for the change to repeat; in this test nothing has been
        // entered.
        use->request.actionResultForTrigger = std::make_shared<SkillActionResult>();

        const SkillActionResult& result = Run({&Foe(0)});
        EXPECT_EQ(BuffsOfAll(), c.buffs);
        EXPECT_EQ(result.ReducedActionBarValue, c.reduced);
        EXPECT_EQ(result.AddActionBarValue, c.added);
    }
}

// The foe's passive has timing 49 and repeats a gain with type 63. Half of the current bars is 100
// and 300, so the own ships reach 300 and 900, and the foe collects both gains, 400 in sum.
TEST_F(ActionBarActionsTest, APassiveRepeatsEachActionBarGainOfAnEnemy) {
    Rows(R"(skill_info id=2 type=1 skill_target=1 passive_trigger_time=49 skill_components=2
            skill_component id=2 skill_action=2
            skill_action id=2 type=63 action_time=1)");
    BeginWith("type=7 float_param1=0.5 int_param1=1", {{}, {}}, {{.skills = {2}}});
    Own(0).SetActionValue(200);
    Own(1).SetActionValue(600);
    Run({&Own(0), &Own(1)});
    // The passive's action has an action_time of 1, so the battle must run on before the foe's bar
    // is compared.
    Pass(2);
    EXPECT_EQ(BarsOfAll(), (Numbers{300, 900, 400}));
}

TEST_F(ActionBarActionsTest, TheLastActionBarLossBecomesTheMultiplier) {
    // The loss is 250 points. Mode 0 takes it as it is, mode 2 multiplies it by 0.01 to 2.5, and
    // mode 1 adds 1 to that.
    for (const auto& [mode, multiplier] : {std::pair{0, 250.0f}, {1, 3.5f}, {2, 2.5f}}) {
        BeginWith(fmt::format("type=64 float_param1=0.01 int_param5={}", mode), {{}}, {{}});
        Own(0).ChangeActionBar(-0.25f, false, 1);
        // An earlier multiplier must be replaced: if the two were multiplied, mode 2 would give
        // 22.5 instead of 2.5.
        use->SetMultipleValueByTarget(&Foe(0), 9);
        Run(Foes());
        EXPECT_FLOAT_EQ(use->GetSkillDamageForCurrentTarget(Foe(0)), 100 * multiplier);
    }
}

TEST_F(ActionBarActionsTest, ACriticalHitOnAnAllyRaisesTheBarOncePerTurnAndAttacker) {
    Rows(
        "skill_passive_enhance id=1 type=23 float_param1=0.125 float_param2=1\n skill_info id=1 type=1 "
        "passive_enhance=1");
    Begin({{.skills = {1}}, {}}, {{}, {}});
    // Reports a hit straight to the hub, without an attack, and returns the bar of the passive's
    // owner, whoever was hit.
    const auto barAfter = [&](ShipObject& attacker, ShipObject& target, bool isCritical = true) {
        Hub().OnShipHpChanged(&attacker, {.Target = &target, .IsCritical = isCritical, .IsDirectlyAttacked = true},
                              false);
        return Own(0).ActionValue();
    };
    // The first three calls must not count: the owner itself is hit, an enemy is hit, or the hit
    // is not critical.
    EXPECT_EQ(barAfter(Foe(0), Own(0)), 0);
    EXPECT_EQ(barAfter(Own(1), Foe(0)), 0);
    EXPECT_EQ(barAfter(Foe(0), Own(1), false), 0);
    EXPECT_EQ(barAfter(Foe(0), Own(1)), 125);
    // The same attacker counts once per turn, so the bar stays at 125; another attacker adds its
    // own 125.
    EXPECT_EQ(barAfter(Foe(0), Own(1)), 125);
    EXPECT_EQ(barAfter(Foe(1), Own(1)), 250);
    // The new turn forgets which attackers have counted, so the first one adds 125 again.
    Hub().OnBattleTurnEnd();
    EXPECT_EQ(barAfter(Foe(0), Own(1)), 375);
}

TEST_F(ActionBarActionsTest, FallingBelowTheThresholdFillsTheBarOnce) {
    // After the host, its ally and an enemy have each dropped below half their hit points.
    const Numbers barsByFilter[] = {{0, 0, 125}, {125, 250, 250}, {0, 125, 125}, {125, 125, 125}, {125, 250, 375}};
    // By the table, filter 0 reacts to the enemy, 1 to the host and its ally, 2 to the ally alone,
    // 3 to the host alone, and 4 to all three. The bars add up along a row, since one battle is
    // used for all three ships.
    for (int filter = 0; filter < 5; ++filter) {
        Rows(fmt::format("skill_passive_enhance id=1 type=26 int_param1={} float_param1=0.125 float_param2=0.5",
                         filter));
        Rows("skill_info id=1 type=1 passive_enhance=1");
        Begin({{.skills = {1}}, {}}, {{}});
        Numbers bars;
        for (ShipObject* ship : {&Own(0), &Own(1), &Foe(0)}) {
            // The hits go on after the threshold is crossed. If each hit below it counted, a ship
            // would add more than one 125.
            for (const float damage : {500.0f, 100.0f, 100.0f}) Hit(*ship, damage);
            bars.push_back(Own(0).ActionValue());
        }
        EXPECT_EQ(bars, barsByFilter[filter]) << filter;
    }
}

// Skill 1 deals 350 to the first own ship only, skill 2 hits all. Bars start at 500, and gains are doubled.
TEST_F(ActionBarActionsTest, TheTriggeringAttackChangesTheBar) {
    // Type 44 counts whole steps of float_param2 in the damage taken: 350 damage makes three steps
    // of 0.1, so 3 x 0.05 gives 150 points, doubled to 300, and 500 becomes 800. The same loss is
    // not doubled and leaves 350. A host that was not hit, or a step of 0, changes nothing. Type
    // 54 takes float_param1 if the attack hits all, 500 + 2 x 200 = 900, and otherwise
    // float_param2, 500 - 100 = 400.
    const struct {
        const char* action;
        // The skill of the triggering attack, 0 for none, and the index of the own ship that
        // reacts.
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
        host.Data().SetShipBasicAttribute(Attr::ACTION_BAR_ENHANCE, 2);
        // The foe's attack is carried out first, and its result is passed on as the trigger; with
        // attack 0 the action gets null.
        Act({2}, host, {&Foe(0)}, c.attack ? Use(Foe(0), c.attack, {.targets = Ships{&Own(0)}}) : nullptr);
        EXPECT_NEAR(host.ActionValue(), c.bar, 0.01);
        EXPECT_EQ(hints.size(), c.hints);
    }
}

// Type 54 here judges the skill that contains it. That skill hits all, so 0.2 applies and not 0.1,
// which gives 200 points on an empty bar.
TEST_F(ActionBarActionsTest, WithoutATriggerTheSkillItselfChangesTheBar) {
    Rows(R"(skill_action id=1 type=54 float_param1=0.2 float_param2=0.1
            skill_action id=2 type=1
            skill_component id=1 skill_action=1;2
            skill_info id=1 skill_target=3 skill_components=1)");
    Begin({{}}, {{}});
    Use(Own(0), 1);
    EXPECT_EQ(Own(0).ActionValue(), 200);
}

TEST_F(ActionBarActionsTest, AMissDoesNotTriggerTheHitPointThreshold) {
    Rows(R"(skill_passive_enhance id=1 type=26 int_param1=3 float_param1=0.125 float_param2=0.5
            skill_info id=1 type=1 passive_enhance=1
            skill_action id=1 type=1 int_param3=1)");
    Begin({{.skills = {1}, .attributes = {{Attr::EVADE, 1}}}}, {{}});
    // Already below half, so the passive would add 125 if the evaded attack were treated like a
    // hit.
    Own(0).SetCurrentHp(450);
    EXPECT_EQ(Act({1}, Foe(0), {&Own(0)})->AttackResults.MissedCount, 1);
    EXPECT_EQ(Own(0).ActionValue(), 0);
}
