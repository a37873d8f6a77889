/*
 * Checks how a passive skill changes the attack of ships while a battle goes on. A test pairs the
 * table columns of an enhancement with steps; Check starts a new battle for each case, runs the
 * steps in order and compares the attack after each. Steps are closures from helpers such as
 * Sinks, Gets and Uses, which change the battle or raise events on the hub. They build on each
 * other, so their order matters.
 */
#include "base/log_watch.h"
#include "battle/battle_test.h"

// The first own ship has the enhancement. All ships have an attack of 100. Change 1 adds 10 attack, change 2 adds 50 %.
class AttributeEnhancementsTest : public BattleTest {
protected:
    struct Then {
        std::function<void()> happens;
        std::vector<float> attack;  // afterwards: of the host, and of the ships after it if listed
    };
    struct Case {
        const char* columns;
        std::vector<Then> steps;
    };

    // Fire and flood share tag 2 and differ in tags 4 and 5. Armour has none of these, so it shows
    // that a row selects by tag.
    static constexpr int kFire = 1, kFlood = 2, kStackedFire = 3, kArmour = 4;
    static constexpr int kGun = 1, kSalvo = 2, kTorpedo = 3, kSlowPassive = 4, kCount = 11, kOtherCount = 12;
    static constexpr int kEnhancer = 20;

    void Check(const std::vector<Case>& cases) {
        for (const Case& c : cases) {
            BeginWith(c.columns);
            for (int step = 0; const Then& then : c.steps) {
                then.happens();
                std::vector<float> attack;
                for (const ShipObject* ship : {&Own(0), &Own(1), &Own(2), &Foe(0)})
                    attack.push_back(ship->GetShipAttribute(Attr::ATTACK));
                // A single listed value checks the host alone, while {100, 150} also checks the
                // next own ship. The fourth value is the first foe's.
                attack.resize(then.attack.size());
                EXPECT_EQ(attack, then.attack) << c.columns << ", step " << step;
                ++step;
            }
        }
    }

    void BeginWith(const char* columns) {
        Rows(R"(change_attributes id=1 attributes_id=1001 value=10
                change_attributes id=2 attributes_id=1001 value=0.5 type=1
                buff_info id=1 tag=2;4
                buff_info id=2 tag=2;5
                buff_info id=3 tag=2;4 same_buff_type=1
                buff_info id=4 tag=1
                skill_component id=1
                skill_info id=1 skill_target=2 skill_components=1
                skill_info id=2 skill_target=2 skill_components=1 CD_turns=2
                skill_info id=3 skill_target=2 skill_components=1 CD_turns=2
                skill_info id=4 type=1 skill_target=2 skill_components=1 CD_turns=2
                skill_count_info id=1 max_value=9 default_value=1
                skill_info id=11 type=3 count_id=1
                skill_info id=12 type=3 count_id=1
                skill_info id=20 type=1 passive_enhance=1)");
        Rows(fmt::format("skill_passive_enhance id=1 {}", columns));
        const std::vector<int> skills{kGun, kSalvo, kTorpedo, kSlowPassive, kCount, kOtherCount, kEnhancer};
        // These values feed the tests: defence for type 11 and type 30, the level for type 4,
        // nations and ship types for the filters of type 7.
        Begin({{.defense = 250, .skills = skills, .nation = 1, .skillLevel = 5}, {.nation = 1}, {}},
              {{.shipType = 3, .nation = 2}, {.shipType = 3, .nation = 3}, {.nation = 1}, {}});
    }

    // --- Events for the steps. Own ships are 0, 1, 2; enemies are 10, 11, ….
    ShipObject& Ship(int name) { return name < 10 ? Own(name) : Foe(name - 10); }
    // Steps are built before the battle of their case begins, so they capture ship numbers and
    // look the ships up when they run. The default killer is not the host.
    auto Sinks(int ship, int killer = 1) {
        return [=, this] { Ship(ship).ShipDie(&Ship(killer), true); };
    }
    auto Revives(int ship) {
        return [=, this] { Ship(ship).ShipRevive(1, 0); };
    }
    auto Gets(int ship, int buffId, int caster = 0) {
        return [=, this] { Ship(ship).BuffManager().AddBuff(&Ship(ship), &Ship(caster), buffId, 2); };
    }
    auto Loses(int ship, int buffId) {
        return [=, this] { Ship(ship).BuffManager().RemoveBuff({.buffId = buffId}); };
    }
    auto Uses(int skillId) {
        return [=, this] { Use(Own(0), skillId); };
    }
    auto Counts(int skillId, int count) {
        return [=, this] {
            // Written directly, so the row's maximum of 9 does not keep a step from using 12.
            // ChangeCountValue then makes the change take effect.
            SkillOf(Own(0), skillId).CurCount = count;
            SkillOf(Own(0), skillId).AsPassive()->ChangeCountValue(true);
        };
    }
    auto HpFallsTo(float hp) {
        return [=, this] { Own(0).SetCurrentHp(hp); };
    }
    auto WillAct(int ship) {
        return [=, this] {
            // The event names no ship, so the turn has to change first.
            NextTurn(Ship(ship));
            Hub().OnCurrentSelectedShipWillAction();
        };
    }
    const std::function<void()> atFirst = [] {}, turnEnds = [] { Hub().OnBattleTurnEnd(); },
                                waveIsSetUp = [] { Hub().OnBattleRoundInit(); },
                                waveBegins = [] { Hub().OnBattleRoundBegin(); },
                                ownTurn = [this] { Own(0).OnShipTurnBegin(); },
                                skillsAreReady = [this] { Own(0).SkillManager().ResetSkills(); },
                                blocked = [this] { SkillOf(Own(0), kEnhancer).SetIsBlocked(true); },
                                released = [this] { SkillOf(Own(0), kEnhancer).SetIsBlocked(false); },
                                disposed = [this] { SkillOf(Own(0), kEnhancer).Dispose(); };
};

// Percentages apply to the base of 100. Type 4 takes int_param3 as the number of steps in one row,
// 100 + 8 * 10 = 180, and the skill level in the next, 100 + 5 * 50 = 350. Type 11 gives a step
// per 60 defence: 250 / 60 rounds down to 4, hence 140, and int_param4=3 limits the other row to
// 250.
TEST_F(AttributeEnhancementsTest, SomeBonusesAreFixedAtTheBattleStart) {
    Check({
        {"type=2 int_param1=1", {{atFirst, {110, 100}}, {blocked, {100}}, {released, {110}}, {disposed, {100}}}},
        {"type=2 int_param1=2", {{atFirst, {150}}}},
        {"type=4 int_param1=1 int_param2=2 int_param3=8", {{atFirst, {180}}}},
        {"type=4 int_param1=2 int_param2=1 int_param3=8", {{atFirst, {350}}}},
        {"type=4 int_param1=1 int_param2=2", {{atFirst, {100}}}},
        {"type=11 int_param1=1 int_param2=1002 float_param1=60", {{atFirst, {140}}, {blocked, {100}}}},
        {"type=11 int_param1=2 int_param2=1002 float_param1=60 int_param4=3", {{atFirst, {250}}}},
    });
}

// Type 3 gives 10 per tenth of the hit points lost, but updates at a turn end or when the host is
// about to act. At 550 the lost 45 % count as 4 steps, and at 10 the limit of 5 holds.
TEST_F(AttributeEnhancementsTest, BonusesDependOnHitPointsTurnsAndKills) {
    // Type 8 starts on own turn int_param2 and lasts int_param3 turns, so 2 and 3 cover turns 2 to
    // 4; int_param4=1 adds a step per turn. Type 12 goes on counting the host's kills while
    // blocked, so the release shows 120 at once.
    Check({
        {"type=3 int_param1=1 float_param1=0.1 int_param4=5",
         {{HpFallsTo(700), {100}},
          {turnEnds, {130}},
          {HpFallsTo(550), {130}},
          {WillAct(1), {130}},
          {WillAct(0), {140}},
          {HpFallsTo(10), {140}},
          {turnEnds, {150}}}},
        {"type=8 int_param1=1 int_param2=2 int_param3=3 int_param4=1",
         {{ownTurn, {100}}, {ownTurn, {110}}, {ownTurn, {120}}, {ownTurn, {130}}, {ownTurn, {100}}}},
        {"type=8 int_param1=1 int_param2=2 int_param3=2",
         {{ownTurn, {100}}, {ownTurn, {110}}, {ownTurn, {110}}, {ownTurn, {100}}}},
        {"type=8 int_param1=1 int_param2=1 int_param4=1",
         {{ownTurn, {110}}, {ownTurn, {120}}, {disposed, {100}}, {ownTurn, {100}}}},
        {"type=12 int_param1=1 int_param2=7 int_param4=2",
         {{Sinks(10, 0), {110}},
          {Sinks(11, 1), {110}},
          {blocked, {100}},
          {Sinks(12, 0), {100}},
          {released, {120}},
          {Sinks(13, 0), {120}}}},
        {"type=12 int_param1=1 int_param2=1", {{Sinks(10, 0), {100}}}},
    });
}

// Type 7 counts living foes: with four of them and a limit of 3, the first loss changes nothing.
// int_param2=1 with int_param3=1 counts sunk own ships instead. The filter 1,2#3 asks for nation 1
// or 2 and ship type 3, which fits one foe. A loss while blocked shows late: the release brings
// back 140, and the next wave counts again.
TEST_F(AttributeEnhancementsTest, BonusesDependOnTheShipsInBattle) {
    Check({
        {"type=7 int_param1=1 int_param4=3", {{atFirst, {130}}, {Sinks(10), {130}}, {Sinks(11), {120}}}},
        {"type=7 int_param1=1 int_param2=1 int_param3=1", {{Sinks(10), {100}}, {Sinks(2), {110}}, {Revives(2), {100}}}},
        {"type=7 int_param1=1 string_param=1,2#3", {{atFirst, {110}}}},
        {"type=7 int_param1=1 int_param2=2 string_param=1", {{atFirst, {130}}}},
        {"type=7 int_param1=1", {{blocked, {100}}, {Sinks(10), {100}}, {released, {140}}, {waveBegins, {130}}}},
    });
}

// No step has been earned yet, so the release must restore zero steps and not one.
TEST_F(AttributeEnhancementsTest, UnblockingBeforeTheFirstStackGivesNoBonus) {
    for (const char* columns : {"type=3 int_param1=1", "type=12 int_param1=1", "type=28 int_param1=1"})
        Check({{columns, {{blocked, {100}}, {released, {100}}}}});
}

// Type 13 reads long_param1 as a bit mask: 48 is 16 + 32, so tags 4 and 5. Its single bonus stays
// until the last matching buff is gone. In type 6, losing buff 3 takes 120 straight to 100
// although the flood remains.
TEST_F(AttributeEnhancementsTest, BonusesDependOnBuffs) {
    // Type 10 does not recount when a ship sinks: foe 10 still counts until foe 11 loses its
    // flood. Type 27 counts buffs with tag 4 cast by the host. One given while blocked shows
    // together with the next, so 100 jumps to 120.
    Check({
        {"type=6 int_param1=1 int_param2=3 int_param3=5 int_param4=2",
         {{Gets(0, kStackedFire), {110}},
          {Gets(0, kStackedFire), {110}},  // further instances are not announced
          {Gets(0, kStackedFire), {110}},
          {Gets(0, kFlood), {120}},
          {Loses(0, kStackedFire), {100}}}},
        {"type=6 int_param1=1 int_param3=4",
         {{Gets(0, kStackedFire), {110}},
          {Gets(0, kStackedFire), {110}},
          {blocked, {100}},
          {Gets(0, kFire), {100}},
          {released, {120}}}},
        {"type=13 int_param1=2 long_param1=48",
         {{Gets(0, kArmour), {100}},
          {Gets(0, kFire), {150}},
          {Gets(0, kFlood), {150}},
          {Loses(0, kFire), {150}},
          {Loses(0, kFlood), {100}}}},
        {"type=10 int_param1=1 int_param2=2 int_param3=1",
         {{Gets(1, kFire), {100}},
          {Gets(10, kFire), {110}},
          {Gets(11, kFlood), {120}},
          {Sinks(10), {120}},
          {Loses(11, kFlood), {100}}}},
        {"type=10 int_param1=1 int_param2=2 int_param4=1",
         {{Gets(10, kFire), {100}}, {Gets(1, kFire), {110}}, {Gets(2, kFire), {110}}}},
        {"type=10 int_param1=1 int_param2=2 int_param3=2",
         {{Gets(1, kFire), {100}}, {waveBegins, {110}}, {Gets(10, kFire), {120}}}},
        {"type=27 int_param1=1 int_param2=4 int_param4=2 float_param1=1",
         {{Gets(10, kFire, 1), {100}},
          {Gets(10, kFlood), {100}},
          {Gets(11, kFire), {110}},
          {Gets(12, kFire), {120}},
          {Gets(13, kFire), {120}},
          {waveBegins, {100}}}},
        {"type=27 int_param1=1 int_param2=4",
         {{blocked, {100}},
          {Gets(10, kFire), {100}},
          {released, {100}},
          {Gets(11, kFire), {120}},
          {waveBegins, {120}}}},
    });
}

// Type 28 counts uses of active skills with a cooldown, so neither the gun nor the slow passive
// matters. Type 14 looks at cooldowns at the turn end and at the wave set-up, so a change in
// between shows late.
TEST_F(AttributeEnhancementsTest, BonusesDependOnSkills) {
    // In type 31 the latest count replaces the former, so 2 gives 120 and not 170. With
    // int_param4=11 it follows skill 11 alone, and int_param3=1 is taken off: 12 - 1 = 11 steps
    // make 210.
    Check({
        {"type=28 int_param1=1",
         {{Uses(kGun), {100}},
          {Uses(kSlowPassive), {100}},
          {Uses(kSalvo), {110}},
          {Uses(kSalvo), {120}},
          {waveBegins, {100}}}},
        {"type=14 int_param1=1",
         {{atFirst, {110}},
          {Uses(kSlowPassive), {110}},
          {turnEnds, {100}},
          {skillsAreReady, {100}},
          {waveIsSetUp, {110}}}},
        {"type=38 int_param1=1",
         {{Uses(kSlowPassive), {100}}, {Uses(kSalvo), {100}}, {Uses(kTorpedo), {100}}, {turnEnds, {120}}}},
        {"type=31 int_param1=1", {{Counts(kCount, 5), {150}}, {Counts(kOtherCount, 2), {120}}}},
        {"type=31 int_param1=1 int_param3=1 int_param4=11",
         {{Counts(kOtherCount, 2), {100}}, {Counts(kCount, 12), {210}}}},
        {"type=36 int_param1=1", {{Counts(kCount, 3), {100}}, {Counts(kOtherCount, 5), {130}}}},
        {"type=36 int_param1=1 int_param3=12 int_param4=12 float_param1=2.5", {{Counts(kOtherCount, 5), {125}}}},
    });
}

// Type 30 gives the other own ships a fifth of the host's defence, 250 * 0.2 = 50, and keeps it
// when blocked. Type 17 follows buffs cast by the host on either side. A new wave clears its
// bonuses, and the next buff change counts what is left: the flood on ship 1 makes 110.
TEST_F(AttributeEnhancementsTest, SkillsGiveBonusesToOtherShips) {
    Check({
        {"type=30 int_param1=1001 int_param2=1002 float_param1=0.2",
         {{atFirst, {100, 150, 150, 100}}, {blocked, {100, 150}}, {disposed, {100, 100, 100}}}},
        {"type=17 int_param1=1 int_param3=2",
         {{Gets(1, kFire), {100, 110}},
          {Gets(1, kFlood), {100, 120}},
          {Gets(10, kFire), {100, 120, 100, 110}},
          {Gets(2, kFire, 1), {100, 120, 100, 110}},
          {waveBegins, {100, 100, 100, 100}},
          {Loses(1, kFire), {100, 110, 100, 100}}}},
        {"type=17 int_param1=1 int_param2=1 long_param1=2",
         {{Gets(1, kFlood), {100, 100}},
          {Gets(1, kFire), {100, 110}},
          {Gets(1, kFire), {100, 120}},
          {Gets(1, kFire), {100, 120}},
          {blocked, {100, 120}},
          {Loses(1, kFire), {100, 120}}}},
        {"type=37 int_param1=1 int_param2=3 int_param3=2 long_param1=2",
         {{Gets(1, kFire), {100, 100}},
          {Gets(1, kArmour), {100, 100}},
          {Gets(1, kFlood), {100, 110}},
          {blocked, {100, 100}},
          {released, {100, 110}},
          {Loses(1, kFire), {100, 100}}}},
        {"type=37 int_param1=2 int_param2=2", {{atFirst, {100, 150, 150, 100}}, {Gets(2, kArmour), {100, 150, 100}}}},
        {"type=37 int_param1=1 int_param2=3 int_param4=1 float_param1=1 float_param2=1.995",
         {{Gets(0, kFire), {110}}, {Gets(0, kArmour), {120}}, {Gets(0, kFlood), {120}}}},
    });
}

TEST_F(AttributeEnhancementsTest, TheSkillReportsWhatItAdds) {
    const struct {
        const char* columns;
        float flat, percent;
    } cases[] = {
        {"type=4 int_param1=1 int_param2=1 int_param3=3", 30, 0},
        {"type=2 int_param1=2", 0, 0.5f},
        {"type=7 int_param1=1", 40, 0},
        {"type=7 int_param1=2", 0, 2},
    };
    // Flat and percentage changes are reported apart, summed over the steps: four foes give 4 * 10
    // = 40 or 4 * 0.5 = 2. Level 5 is limited to int_param3=3, hence 30.
    for (const auto& c : cases) {
        BeginWith(c.columns);
        const BattleSkillData& skill = SkillOf(Own(0), kEnhancer);
        EXPECT_EQ(skill.GetShipAttributeAffect(Attr::ATTACK), c.flat) << c.columns;
        EXPECT_EQ(skill.GetShipAttributePercentAffect(Attr::ATTACK), c.percent) << c.columns;
        EXPECT_EQ(skill.GetShipAttributeAffect(Attr::DEFENSE), 0) << c.columns;
    }
}

TEST_F(AttributeEnhancementsTest, ARowThatCannotWorkIsLoggedAndChangesNothing) {
    // Change 9 has no row, and type 11 lacks the float_param1 by which it divides the defence.
    for (const char* columns : {"type=41", "type=2 int_param1=9", "type=6 int_param1=9 int_param3=4",
                                "type=37 int_param1=9", "type=11 int_param1=1 int_param2=1002", "type=30"}) {
        ExpectError("Passive enhance");
        Check({{columns, {{Gets(0, kFire), {100, 100}}, {blocked, {100}}, {released, {100, 100}}, {disposed, {100}}}}});
    }
}
