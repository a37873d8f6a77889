#include "battle/action_test.h"

// Two own ships and three enemies; the second enemy is blue.
class BuffActionsTest : public ActionTest {
protected:
    void BeginWithBuffs(const std::string& action, std::vector<int> hostSkills = {}) {
        Rows(R"(buff_info id=1 tag=1
                buff_info id=2 tag=2
                buff_info id=3 tag=2;3;21;22;23
                buff_info id=4 tag=2;4 same_buff_type=1
                buff_info id=5 tag=2;19;20
                buff_info id=6 tag=1 change_attributes=1
                buff_info id=7 tag=1 change_attributes=1 update_duration_on_trigger=1)");
        Rows(fmt::format("change_attributes id=1 attributes_id={} value=10",
                         static_cast<int>(Attr::BEGIN) + static_cast<int>(Attr::ATTACK)));
        BeginWith(action, {{.skills = hostSkills, .color = kRed}, {}}, {{}, {.color = kBlue}, {}});
    }

    static void GiveAll(ShipObject& ship, std::vector<int> ids) {
        for (const int id : ids) Give(ship, id, 3);
    }
};

TEST_F(BuffActionsTest, BuffsAreAddedRemovedStolenAndTransferred) {
    const auto oneWeakOneSunk = [&] {
        HitWeakly(Foe(1));
        Foe(2).InstantKill();
    };
    const auto onFirstFoe = [&] { GiveAll(Foe(0), {1, 2, 3, 4}); };
    const auto onWeakFoe = [&] {
        GiveAll(Foe(1), {1});
        HitWeakly(Foe(1));
    };
    const auto onOwnShips = [&] {
        GiveAll(Own(0), {1, 2, 3});
        GiveAll(Own(1), {4});
        oneWeakOneSunk();
    };
    const struct {
        const char* what;
        const char* action;
        Preparation prepare;
        Texts buffs;
        std::array<int, 3> addedResistedRemoved;
        const char* hints = "";
    } cases[] = {
        {"added to the living that are not weak",
         "type=2 int_param1=1 int_param2=2",
         oneWeakOneSunk,
         {"", "", "1:2", "", ""},
         {1, 0, 0}},
        {"added in spite of weakness",
         "type=2 int_param1=1 int_param2=2 bool_param1=1",
         oneWeakOneSunk,
         {"", "", "1:2", "1:2", ""},
         {2, 0, 0}},
        {"added to the host",
         "type=2 int_param1=1 int_param2=2 int_param4=1",
         [] {},
         {"1:2", "", "", "", ""},
         {1, 0, 0}},
        {"not to a weak host", "type=2 int_param1=1 int_param2=2 int_param4=1", oneWeakOneSunk, Texts(5), {0, 0, 0}},
        {"blocked",
         "type=2 int_param1=2 int_param2=2",
         [&] { GiveAll(Foe(0), {5}); },
         {"", "", "5:3", "2:2", "2:2"},
         {2, 1, 0}},
        {"one draw at least",
         "type=55 int_param2=2 int_param4=1 string_param=2",
         [] {},
         {"2:2", "", "", "", ""},
         {1, 0, 0}},
        {"more draws than ids",
         "type=55 int_param1=3 int_param2=2 string_param=x,1,",
         oneWeakOneSunk,
         {"", "", "1:2", "", ""},
         {1, 0, 0}},
        {"no ids", "type=55 int_param1=1", [] {}, Texts(5), {0, 0, 0}},

        {"removed by id",
         "type=3 int_param1=1",
         onFirstFoe,
         {"", "", "2:3 3:3 4:3", "", ""},
         {0, 0, 1},
         "2-BUFF_REMOVE"},
        {"removed by tag, but for the fixed",
         "type=3 int_param2=2",
         onFirstFoe,
         {"", "", "1:3 3:3", "", ""},
         {0, 0, 2},
         "2+DEBUFF_REMOVE 2+DEBUFF_REMOVE"},
        {"removed from the host",
         "type=3 int_param2=2 int_param4=1 bool_param1=1",
         onOwnShips,
         {"1:3 3:3", "4:3", "", "", ""},
         {0, 0, 1},
         "0+DEBUFF_REMOVE"},
        {"not removed from the weak", "type=3", onWeakFoe, {"", "", "", "1:3", ""}, {0, 0, 0}},
        {"all but a tag",
         "type=48 int_param1=1 int_param2=4",
         onFirstFoe,
         {"", "", "3:3 4:3", "", ""},
         {0, 0, 2},
         "2-BUFF_REMOVE 2+DEBUFF_REMOVE"},

        {"stolen",
         "type=4 int_param2=2",
         onFirstFoe,
         {"2:3 4:3", "", "1:3 3:3", "", ""},
         {2, 0, 2},
         "2-BUFF_REMOVE 0+BUFF_STEAL 2-BUFF_REMOVE 0+BUFF_STEAL"},
        {"stolen from the one that has it",
         "type=4 int_param1=1 int_param5=1",
         [&] { GiveAll(Foe(2), {1}); },
         {"1:3", "", "", "", ""},
         {1, 0, 1},
         "4-BUFF_REMOVE 0+BUFF_STEAL"},
        {"stolen for a living ally",
         "type=4 int_param1=1 int_param4=1",
         [&] { onFirstFoe(), Own(0).InstantKill(); },
         {"", "1:3", "2:3 3:3 4:3", "", ""},
         {1, 0, 1},
         "2-BUFF_REMOVE 1+BUFF_STEAL"},
        {"not stolen for nobody",
         "type=4 int_param4=1",
         [&] { onFirstFoe(), Own(0).InstantKill(), Own(1).InstantKill(); },
         {"", "", "1:3 2:3 3:3 4:3", "", ""},
         {0, 0, 0}},
        {"not stolen from the weak", "type=4", onWeakFoe, {"", "", "", "1:3", ""}, {0, 0, 0}},

        {"the host's are passed on",
         "type=40 int_param2=2",
         onOwnShips,
         {"1:3 3:3", "4:3", "2:3", "", ""},
         {1, 0, 1},
         "0+TRANSFER_DEBUFF"},
        {"the team's, stacks with their turns",
         "type=41 int_param2=2 bool_param1=1",
         onOwnShips,
         {"1:3 3:3", "", "2:3 4:3", "2:3 4:3", ""},
         {4, 0, 2},
         "0+TRANSFER_DEBUFF 1+TRANSFER_DEBUFF"},
        {"spread, to the weak too",
         "type=42 int_param2=2",
         [&] { onFirstFoe(), oneWeakOneSunk(); },
         {"", "", "1:3 2:3 3:3 4:3", "2:3 4:3", ""},
         {2, 0, 0},
         "2-SPREAD_DEBUFF 2-SPREAD_DEBUFF"},
        {"spread only from the first target",
         "type=42",
         [&] { GiveAll(Foe(1), {2}); },
         {"", "", "", "2:3", ""},
         {0, 0, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        BeginWithBuffs(c.action);
        c.prepare();

        const SkillActionResult& result = Run(Foes());
        EXPECT_EQ(BuffsOfAll(), c.buffs);
        EXPECT_EQ((std::array{result.AddedBuffsCount(), result.ResistedBuffsCount, result.DispelledBuffsCount()}),
                  c.addedResistedRemoved);
        EXPECT_EQ(Hints(), c.hints);
    }
}

TEST_F(BuffActionsTest, ARandomCountLimitsTheRemovedBuffs) {
    for (const char* action :
         {"type=3 int_param3=1", "type=48 int_param3=1", "type=4 int_param3=1", "type=4 int_param2=1 int_param5=3"}) {
        SCOPED_TRACE(action);
        BeginWithBuffs(action);
        for (ShipObject* foe : Foes()) GiveAll(*foe, {1, 2});
        EXPECT_EQ(Run(Foes()).DispelledBuffsCount(), 3);
    }
    BeginWithBuffs("type=4 int_param2=1 int_param5=2");
    for (ShipObject* foe : Foes()) GiveAll(*foe, {1});
    EXPECT_EQ(Run(Foes()).DispelledBuffsCount(), 2);
}

TEST_F(BuffActionsTest, ATransferredBuffKeepsItsCasterAndShield) {
    for (const char* action : {"type=40", "type=41"}) {
        SCOPED_TRACE(action);
        BeginWithBuffs(action);
        Own(0).BuffManager().AddBuff(&Own(0), &Foe(2), 4, 3, 250);
        Run({&Foe(0)});
        EXPECT_EQ(Foe(0).GetCurrentShield(), 250);
        EXPECT_EQ(Need(Foe(0).BuffManager().GetBuffWithId(4), "copy").BuffCater, &Foe(2));
    }
}

TEST_F(BuffActionsTest, EachTransferredBuffRaisesTheMultiplier) {
    for (const auto& [buffs, multiplier] : {std::pair{std::vector{1, 2}, 7.0f}, {{3}, 5.0f}}) {
        BeginWithBuffs("type=61");
        GiveAll(Own(0), buffs);
        GiveAll(Foe(0), {5});  // its copies fail, but count
        use->MultipleValue = 5;
        Run(Foes());
        EXPECT_EQ(use->MultipleValue, multiplier);
    }
}

TEST_F(BuffActionsTest, AddingSeveralBuffsPausesInRealTime) {
    BeginWithBuffs("type=55 int_param1=2 int_param2=2 int_param4=1 string_param=1,2,3");
    Clock::Instance().timeScale = 10;
    const Buffs& buffs = Own(0).BuffManager().GetAllBuffList();
    Start(Foes());
    Step(0.29f);
    EXPECT_EQ(buffs.size(), 1);
    Step(0.02f);
    ASSERT_EQ(buffs.size(), 2);
    EXPECT_NE(buffs[0]->Id(), buffs[1]->Id());
    Step(0.49f);
    EXPECT_TRUE(IsRunning());
    Step(0.02f);
    EXPECT_FALSE(IsRunning());

    for (const bool finishesAtOnce : {false, true}) {
        BeginWithBuffs(fmt::format("type=2 int_param1=1 bool_param2={:d}", finishesAtOnce));
        Start(Foes());
        EXPECT_NE(IsRunning(), finishesAtOnce);
    }
}

TEST_F(BuffActionsTest, AddedAndRemovedBuffsTriggerPassives) {
    const char* fillBar =
        "skill_action id=2 type=7 int_param4=1 float_param1=0.25\n skill_component id=2 skill_action=2\n";
    for (const auto& [action, bar] : {std::pair{"type=2 int_param1=1", 250.0f},
                                      {"type=55 int_param1=2 string_param=1,6", 250.0f},
                                      {"type=55", 0.0f}}) {
        Rows(fillBar);
        Rows("skill_info id=2 type=1 skill_target=1 passive_trigger_time=16 skill_components=2");
        BeginWithBuffs(action, {2});
        Run(Foes());
        EXPECT_EQ(Own(0).ActionValue(), bar) << action;
    }
    for (const int passivesActFirst : {0, 1}) {
        Rows(fillBar);
        Rows(
            "skill_info id=2 type=1 skill_target=1 passive_trigger_time=19 skill_components=2\n buff_info id=8 tag=2 "
            "skill_id=2");
        BeginWithBuffs(fmt::format("type=3 int_param5={}", passivesActFirst));
        GiveAll(Foe(0), {8});
        Run(Foes());
        EXPECT_EQ(Foe(0).ActionValue(), 250 * passivesActFirst);
        EXPECT_EQ(BuffsOfAll(), Texts(5));
    }
}

TEST_F(BuffActionsTest, HiddenBuffsChangeAttributesUntilRemoved) {
    const struct {
        const char* action;
        float multiplier;
        float hostAttack, foeAttack;  // both start at 120, from two hidden buffs
    } cases[] = {
        {"type=5 int_param1=6", 3, 120, 130},
        {"type=5 int_param1=6 int_param4=1 bool_param1=1", 2.995f, 150, 120},
        {"type=5 int_param1=6 bool_param1=1", 0.5f, 120, 120},
        {"type=6", 1, 120, 110},
        {"type=6 int_param4=1", 1, 110, 120},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        BeginWithBuffs(c.action);
        for (ShipObject* ship : {&Own(0), &Foe(0)})
            for (const int id : {6, 7}) ship->BuffManager().AddHiddenBuff(ship, id);
        use->MultipleValue = c.multiplier;

        EXPECT_EQ(Run({&Foe(0)}).AddedBuffsCount(), 0);
        EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), c.hostAttack);
        EXPECT_EQ(Foe(0).GetShipAttribute(Attr::ATTACK), c.foeAttack);
    }
}
