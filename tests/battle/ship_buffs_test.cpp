// How buffs land, replace each other, absorb damage and end.
#include "battle/battle_test.h"

class ShipBuffsTest : public BattleTest {
protected:
    using Ids = std::vector<int>;

    BattleBuffManager& Manager() const { return Own(0).BuffManager(); }
    Ids Held() const {
        Ids ids;
        for (const BattleBuff* buff : Manager().GetAllBuffList()) ids.push_back(buff->Id());
        return ids;
    }
    void EndNextTurn() const {
        NextTurn(Own(0));
        Own(0).UpdateOnTurnEnd();
        GamePlay().ClearAllHiddenBuffAndReleaseGC();
    }
};

TEST_F(ShipBuffsTest, TagsAndResistanceKeepBuffsOff) {
    const struct {
        const char *tags, *ofHost, *ofCaster, *outcome;
    } cases[] = {
        {"1", "", "", "resisted"},
        {"2", "", "tag=40", "lands"},
        {"1", "tag=19", "", "blocked"},
        {"1", "tag=19", "tag=38", "resisted"},
        {"2", "tag=19", "tag=40", "lands"},
        {"2", "tag=20", "tag=40;38", "blocked"},
        {"2", "tag=20", "tag=40;39", "lands"},
        {"2;4", "anti_tag=4", "tag=40;39", "blocked"},
        {"2;4;50", "anti_tag=4", "tag=40", "lands"},
    };
    for (const auto& c : cases) {
        Rows(
            fmt::format("buff_info id=1 tag={}\n buff_info id=2 {}\n buff_info id=3 {}", c.tags, c.ofHost, c.ofCaster));
        Begin({{.attributes = {{Attr::EVA_BUFF, 1}, {Attr::EVA_DEBUFF, 9}}}}, {{}});
        Manager().AddHiddenBuff(nullptr, 2);
        Give(Foe(0), 3);
        std::string outcome;
        Hub().OnShipAddBuffFailedListener.Append(
            this, [&](ShipObject*, bool, bool isBlocked) { outcome += isBlocked ? "blocked" : "resisted"; });
        if (Manager().AddBuff(&Foe(0), &Foe(0), 1, 2)) outcome += "lands";
        EXPECT_EQ(outcome, c.outcome) << c.tags << ", " << c.ofHost << ", " << c.ofCaster;
    }
}

TEST_F(ShipBuffsTest, TheStrongerOrLongerBuffOfAGroupStays) {
    const struct {
        int priority, duration;
        bool casterHasActed;
        int id, left;  // the ship has buff 1 with priority 5 for 2 turns
    } cases[] = {{4, 9, true, 1, 2},  {6, 1, false, 2, 1}, {5, 1, true, 1, 2},      {5, 3, false, 2, 3},
                 {5, 2, false, 1, 2}, {5, 2, true, 2, 2},  {10000, 3, false, 2, 3}, {10001, 3, false, 2, 5}};
    for (const auto& c : cases) {
        SCOPED_TRACE(fmt::format("priority {} for {}", c.priority, c.duration));
        Rows("buff_info id=1 tag=1 overlap_type=7 overlap_priority=5");
        Rows(fmt::format("buff_info id=2 tag=1 overlap_type=7 overlap_priority={}", c.priority));
        Begin({{}}, {{}});
        SystemConfig::MaxBuffCountOnShip = 1;  // replacing a buff needs no room
        Give(Own(0), 1, 2);
        if (c.casterHasActed) Own(0).OnShipTurnBegin();
        Give(Own(0), 2, c.duration);
        EXPECT_EQ(Held(), Ids{c.id});
        EXPECT_EQ(Manager().GetBuffTotalDuration(c.id), c.left);
    }
}

TEST_F(ShipBuffsTest, AtTheBuffLimitNewStacksReplaceTheOldest) {
    Rows(R"(change_attributes id=1 attributes_id=1001 type=1 value=0.5
            buff_info id=1 tag=1 same_buff_type=1 change_attributes=1
            buff_info id=2 tag=1
            buff_info id=3 tag=2)");
    Begin({{}}, {{}});
    SystemConfig::MaxBuffCountOnShip = 2;
    for (const int id : {2, 1, 2, 3}) Give(Own(0), id, 1);
    Give(Own(0), 1, 5);
    const BattleBuff* stack = Give(Own(0), 1, 7);
    EXPECT_EQ(Held(), (Ids{2, 1, 3}));
    EXPECT_EQ(stack->LeftDuration(), 5);
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 200);

    Manager().RemoveBuff({.buffId = 1});
    EXPECT_EQ(Own(0).GetShipAttribute(Attr::ATTACK), 100);
}

TEST_F(ShipBuffsTest, ShieldsBreakOldestFirstButTheirStacksNewestFirst) {
    Rows("buff_info id=1 tag=1\n buff_info id=2 tag=1 same_buff_type=1");
    Begin({{}}, {{}});
    Give(Own(0), 1, 2, 50);
    Give(Own(0), 2, 2, 100);
    const BattleBuff* stack = Give(Own(0), 2, 2, 40);
    EXPECT_EQ(Hit(Own(0), 110).ShieldDamage, 110);
    EXPECT_EQ(Held(), Ids{2});
    EXPECT_EQ(stack->InstanceCount(), 1);
    EXPECT_EQ(Own(0).GetCurrentShield(), 80);

    Manager().IncreaseShieldByPercent(0.5f, true, 30);
    EXPECT_EQ(Hit(Own(0), 150).RealDamage, 40);
    EXPECT_EQ(Held(), Ids{});
}

TEST_F(ShipBuffsTest, AStackWithANegativeShieldTakesNothingAway) {
    Rows("buff_info id=1 tag=1 same_buff_type=1");
    Begin({{}}, {{}});
    Give(Own(0), 1, 2, 100);
    Give(Own(0), 1, 2, -300);
    EXPECT_EQ(Own(0).GetCurrentShield(), 100);
}

TEST_F(ShipBuffsTest, AShieldIsCutToAWholeNumberAfterEachBonus) {
    Rows(R"(buff_info id=1 tag=1
            skill_passive_enhance id=1 type=16 float_param1=0.5
            skill_info id=1 type=1 passive_trigger_time=35 passive_enhance=1)");
    Begin({{.skills = {1}, .attributes = {{Attr::SHIELD_RECEIVE_MODIFER, 1}}}}, {{}});
    EXPECT_EQ(Give(Own(0), 1, 2, 5)->GetLeftShield(), 14);
}

TEST_F(ShipBuffsTest, SearchesAndDurationChangesSkipExcludedBuffs) {
    Rows("buff_info id=1 tag=1\n buff_info id=2 tag=2;25;3\n buff_info id=3 tag=2;24\n buff_info id=4 tag=2");
    Begin({{}}, {{}});
    for (const int id : {1, 2, 3}) Give(Own(0), id, 1);
    Manager().AddBuff(&Own(0), &Foe(0), 4, 1);
    EXPECT_EQ(Manager().FindBuff({.buffTagId = 2, .ignoreStateTagsMask = MaskOf(3)}).size(), 2);
    EXPECT_EQ(Manager().FindBuff({.randomCount = 3}).size(), 3);
    EXPECT_EQ(Manager().FindBuff({.caster = &Foe(0)}), Buffs{Manager().GetBuffWithId(4)});

    EXPECT_EQ(Manager().ChangeBuffDuration(0, 0, -1, 0), 3);  // counted, but added in this turn
    NextTurn(Own(0));
    EXPECT_EQ(Manager().ChangeBuffDuration(0, 2, 1, 0), 2);
    EXPECT_EQ(Manager().ChangeBuffDuration(0, 2, -1, 9), 2);
    EXPECT_EQ(Held(), (Ids{1, 2, 4}));
    EXPECT_EQ(Manager().GetBuffDurationWithTag(2), 3);
}

TEST_F(ShipBuffsTest, ABuffWithLimitedUsesDoesNotExpireByTurns) {
    Rows(R"(skill_action id=1 type=78 int_param1=10
            skill_component id=1 skill_action=1
            skill_info id=1 type=1 passive_trigger_time=7 skill_target=3 skill_components=1
            buff_info id=1 tag=1 skill_id=1 update_duration_on_trigger=1
            buff_info id=2 tag=16 update_duration_on_trigger=1
            buff_info id=3 tag=15)");
    Begin({{}}, {{}});
    Give(Own(0), 1, 2);
    for (const int id : {2, 3}) Manager().AddHiddenBuff(nullptr, id);
    for (int turn = 0; turn < 3; ++turn) EndNextTurn();
    EXPECT_TRUE(Own(0).HasStateTag(StateTagType::BlockDamage));
    EXPECT_FALSE(Own(0).HasStateTag(StateTagType::Unkillable));

    for (int time = 0; time < 3; ++time) Own(0).Trigger(Timing(7));
    EXPECT_EQ(Foe(0).GetCurrentHp(), 980);
    EXPECT_EQ(Held(), Ids{});
}

TEST_F(ShipBuffsTest, ABuffIsRemovedOnlyOnceAndItsReplacementStays) {
    // When a buff is about to end, the ship dispels all buffs and then gets another one of the same group.
    Rows(R"(buff_info id=1 tag=1 overlap_type=7
            buff_info id=2 tag=1 overlap_type=7
            skill_action id=1 type=3 int_param1=1
            skill_action id=2 type=2 int_param1=2 int_param2=5 bool_param2=1
            skill_component id=1 skill_action=1;2
            skill_info id=1 type=1 passive_trigger_time=15 skill_target=1 skill_components=1 CD_turns=9)");
    Begin({{.skills = {1}}}, {{}});
    Give(Own(0), 1, 1);
    int removals = 0;
    Manager().OnRemoveBuffListener.Append(this, [&] { ++removals; });
    EndNextTurn();
    EXPECT_EQ(removals, 1);
    EXPECT_EQ(Give(Own(0), 1, 1), nullptr);
    EXPECT_EQ(Held(), Ids{2});
}

TEST_F(ShipBuffsTest, SkillsAreBlockedUntilTheLastSuchBuffGoes) {
    Rows("buff_info id=1 tag=2;11;12\n buff_info id=2 tag=2;11");
    Rows("skill_info id=1\n skill_info id=2 CD_turns=2\n skill_info id=3 type=1");
    Begin({{.skills = {1, 2, 3}}}, {{}});
    const auto blocked = [&] {
        Ids ids;
        for (const auto* skill : Where(Own(0).SkillManager().BattleSkills(), &BattleSkillData::IsBlocked))
            ids.push_back(skill->Id());
        return ids;
    };
    Give(Own(0), 1, 1);
    Give(Own(0), 2, 2);
    for (const Ids& expected : {Ids{2, 3}, Ids{2}, Ids{}}) {
        EXPECT_EQ(blocked(), expected);
        EndNextTurn();
    }
}

TEST_F(ShipBuffsTest, AShipStaysInvisibleUntilTheLastInvisibilityBuffEnds) {
    struct Picture : ShipView {
        void AddState(ShipStateEffectType state, bool, float) override { states |= 1 << static_cast<int>(state); }
        void RemoveState(ShipStateEffectType state, bool, float) override { states &= ~(1 << static_cast<int>(state)); }
        int states = 0;
    };
    struct Field : BattleStage {
        std::unique_ptr<ShipView> CreateShipView(ShipObject&) override { return std::make_unique<Picture>(); }
    };
    stage = std::make_shared<Field>();
    Rows("buff_info id=1 tag=1;6\n buff_info id=2 tag=1;48\n buff_info id=3 tag=2;45");
    Begin({{}}, {{}});
    for (const int id : {1, 2, 3}) Give(Own(0), id, id);
    constexpr int kInvisible = 1 << 3, kAcid = 1 << 5;
    for (const int expected : {kInvisible | kAcid, kInvisible | kAcid, kAcid, 0}) {
        EXPECT_EQ(static_cast<Picture&>(Own(0).View()).states, expected);
        EndNextTurn();
    }
}
