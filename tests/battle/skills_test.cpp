// Skills, passives and buffs, using only the action that deals a fixed amount.
#include "base/log_watch.h"
#include "battle/battle_test.h"

class SkillsTest : public BattleTest {
protected:
    // Component 1 deals 10 at once, component 2 deals 100 after a second.
    void BeginWith(const std::string& rows, const std::vector<TestShip>& own, const std::vector<TestShip>& foes) {
        // The shared rows come before those of the test, and the battle begins only when both are
        // loaded.
        Rows(
            "skill_action id=1 type=78 int_param1=10\n skill_action id=2 type=78 int_param1=100 action_time=1\n"
            "skill_component id=1 skill_action=1\n skill_component id=2 skill_action=2");
        Rows(rows);
        Begin(own, foes);
    }
};

TEST_F(SkillsTest, ASecondUseDuringTheFirstHasItsOwnTargetsAndComponents) {
    BeginWith("skill_info id=1 skill_target=2 skill_components=2;1", {{.skills = {1}}}, {{}, {}});
    // The delayed component runs first, so after half a second this use has dealt nothing yet. The
    // second use then aims at the other enemy. Each enemy must lose 100 + 10 and end at 890; if
    // the uses shared their targets, one enemy would lose more than the other.
    SkillOf(Own(0), 1).UseSkill({.selectedTarget = &Foe(0)});
    Pass(0.5f);
    EXPECT_EQ(Use(Own(0), 1, {.selectedTarget = &Foe(1)})->AttackResults.TotalRealDamage, 110);
    EXPECT_EQ(FoeHp(), (std::vector<float>{890, 890}));
}

TEST_F(SkillsTest, PassivesThatTriggerEachOtherAreStopped) {
    ExpectError("contains itself");
    BeginWith("skill_info id=1 type=1 passive_trigger_time=1 skill_target=15 skill_components=1 passive_array=1",
              {{.skills = {1}}}, {{.skills = {1}}});
    Act({1}, Own(0), {&Foe(0)});
    // Both passives answer a hit by hitting the attacker, which would go on until a ship sinks.
    // The chain ends after 32 hits of 10, the one from Act included. The sum is checked, so it
    // doesn't matter which ship took which hit.
    EXPECT_EQ(Own(0).GetCurrentHp() + Foe(0).GetCurrentHp(), 2000 - 32 * 10);
}

TEST_F(SkillsTest, APendingPassiveIsDroppedWithItsShipAndFiresAgainAfterARevival) {
    BeginWith("skill_info id=1 type=1 passive_trigger_time=1 passive_action_wait=1 skill_target=15 skill_components=1",
              {{}}, {{.skills = {1}}});
    Act({1}, Own(0), {&Foe(0)});
    // The passive waits for TriggerPendingSkills, and its ship sinks before that. If it were not
    // dropped, the attacker would already be at 990 at the first check. If it still counted as
    // pending after the revival, the second hit would not queue it again and the last check would
    // find 1000.
    Foe(0).InstantKill();
    GamePlay().TriggerPendingSkills();
    Foe(0).ShipRevive(500, 0);
    Act({1}, Own(0), {&Foe(0)});
    EXPECT_EQ(Own(0).GetCurrentHp(), 1000);
    GamePlay().TriggerPendingSkills();
    EXPECT_EQ(Own(0).GetCurrentHp(), 990);
}

TEST_F(SkillsTest, BuffsStackReplaceAndRunOut) {
    BeginWith(
        "change_attributes id=1 attributes_id=1001 type=0 value=10\n"
        "buff_info id=1 tag=1 same_buff_type=1 change_attributes=1\n"
        "buff_info id=2 tag=1 overlap_type=5 overlap_priority=1\n buff_info id=3 tag=1 overlap_type=5 "
        "overlap_priority=10005\n"
        "buff_info id=4 tag=2 skill_id=1\n skill_info id=1 type=1 passive_trigger_time=30 skill_target=1 "
        "skill_components=2",
        {{}}, {{}});
    ShipObject& ship = Own(0);
    Give(ship, 1, 1);
    Give(ship, 1, 3);
    Give(ship, 2, 2);
    EXPECT_EQ(Give(ship, 2, 1), nullptr);
    // Buff 3 takes the place of buff 2 and adds the 2 turns that were left to its own 3.
    EXPECT_EQ(Give(ship, 3, 3)->LeftDuration(), 5);
    Give(ship, 4, 1);
    ship.UpdateOnTurnEnd();  // doesn't count in the turn in which they were added
    EXPECT_EQ(ship.GetShipAttribute(Attr::ATTACK), 120);

    NextTurn(ship);
    ship.UpdateOnTurnEnd();
    EXPECT_TRUE(ship.BuffManager().HasBuffWithId(4));  // until its skill has run
    // Longer than the one second that the skill of buff 4 needs to deal 100 to its own ship.
    // Afterwards the longer buff 1 and buff 3 remain, and attack is down from 120 to 110.
    Pass(1.5f);
    EXPECT_EQ(ship.GetShipAttribute(Attr::ATTACK), 110);
    EXPECT_EQ(ship.GetCurrentHp(), 900);
    EXPECT_EQ(ship.BuffManager().GetAllBuffList().size(), 2);
}

TEST_F(SkillsTest, DefenceCapsAndShieldsReduceAHit) {
    // Each hit is 500 against 1000 HP. Defence leaves 500 * 0.5864 = 293.2, and the cap allows 0.3
    // * 1000 = 300. The shield absorbs 100, so 400 get through and half of that, 200, goes back to
    // the attacker.
    const struct {
        const char* what;
        std::map<Attr, float> attributes;
        int shield;
        float hp, attackerHp;
    } cases[] = {
        {"defence 1000 leaves 0.5864", {{Attr::DEFENSE, 1000}}, 0, 706.8f, 1000},
        {"a cap", {{Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP, 0.3f}}, 0, 700, 1000},
        {"only what passes the shield rebounds", {{Attr::REBOUND_DAMAGE_RATIO, 0.5f}}, 100, 600, 800},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        BeginWith("buff_info id=1 tag=1", {{}}, {{.attributes = c.attributes}});
        Give(Foe(0), 1, 2, c.shield);
        Hit(Foe(0), 500, &Own(0));
        EXPECT_NEAR(Foe(0).GetCurrentHp(), c.hp, 0.1f);
        EXPECT_EQ(Own(0).GetCurrentHp(), c.attackerHp);
    }
}

TEST_F(SkillsTest, AReusedSummonedShipStandsOnTheFieldOnce) {
    BeginWith("", {{}}, {{}, {.summonGroup = 1}, {.summonGroup = 2}});
    // Taken before the summon, which changes the order of the side: the second ship returns with
    // full HP and then stands ahead of the sunk first one.
    ShipObject &first = Foe(1), &second = Foe(2);
    first.InstantKill();
    second.InstantKill();
    Foe(0).Group().SummonWarship(2, nullptr);
    EXPECT_EQ(Foe(0).OwnSide(), (Ships{&Foe(0), &second, &first}));
    EXPECT_EQ(FoeHp(), (std::vector<float>{1000, 1000, 0}));
}
