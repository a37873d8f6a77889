// The steps after every attack: life steal, reduced maximum, passives of both sides, buffs that end.
#include "battle/hp_cases.h"

namespace {

using AttackEndTest = HpCasesTest;

// The hit is worth 100 and the host starts at 500. Resistance scales the steal: 100 * 0.5 * (1 -
// 0.4) = 30. In the third case 50 are stolen and the offered 20 shrink to 10, hence 560. The
// shield absorbs 30, so the steal works on the 70 really lost and gives 35.
TEST_F(AttackEndTest, LifeStealDependsOnTheHitPointsReallyLost) {
    using enum EnumShipInfoAttr;
    // Builds the preparation of one case. It captures copies, because it runs after this call has
    // returned and the parameters are gone.
    const auto with = [&](float steal, std::map<Attr, float> ofTarget, int shield = 0, float healing = 1) {
        return [=, this] {
            Own(0).SetCurrentHp(500);
            SetAttribute(Own(0), BATTLE_LIFE_STEAL_MODIFIER, steal);
            SetAttribute(Own(0), HEAL_MODIFIER, healing);
            for (const auto& [attr, value] : ofTarget) SetAttribute(Foe(0), attr, value);
            Give(Foe(0), 1, 2, shield);
        };
    };
    const std::string hit = "type=1 int_param1=1 int_param3=1";
    Check("buff_info id=1 tag=1", {}, {{}},
          {
              {"resisted", hit, {530, 900}, with(0.5f, {{BATTLE_LIFE_STEAL_RES_MODIFIER, 0.4f}})},
              {"offered", hit, {520, 900}, with(0, {{BATTLE_LIFE_STEAL_BY_OTHERS_MODIFIER, 0.2f}})},
              {"both, and only the offer halved",
               hit,
               {560, 900},
               with(0.5f, {{BATTLE_LIFE_STEAL_BY_OTHERS_MODIFIER, 0.2f}, {BATTLE_RES_HEAL_BY_DMG, 0.5f}})},
              {"not from a shield", hit, {535, 930}, with(0.5f, {}, 30)},
              {"by a better healer", hit, {600, 900}, with(0.5f, {}, 0, 2)},
          });
}

// The first target reacts to each of the three hits, so the end of the attack is processed four times.
TEST_F(AttackEndTest, DamageReducesTheMaximumHitPointsOnlyOnce) {
    Rows("skill_action id=1 int_param1=3\n skill_info id=44 type=1 passive_trigger_time=44\n buff_info id=1 tag=1;32");
    Begin({{.attributes = {{Attr::BATTLE_DECREASE_TARGET_MAX_HP, 0.5f}}}}, {{.skills = {44}}, {}, {}});
    // Foe 2 has the buff with tag 32 and must keep its maximum, although it loses as many hit
    // points as the others.
    Give(Foe(2), 1);
    Act({1}, Own(0), Foe(0).OwnSide());

    ExpectNear(FoeHp(), {700, 700, 700}, 15);
    // Half of the real loss, about 150 for 300. If all four passes added it, the result would be
    // near 600.
    for (const int foe : {0, 1}) EXPECT_NEAR(Foe(foe).GetDecreasedMaxHp(), (1000 - Foe(foe).GetCurrentHp()) / 2, 0.01);
    EXPECT_EQ(Foe(2).GetDecreasedMaxHp(), 0);
}

// The passives' ids are their timings. Buff 28 ends with an attack of its ship, buff 29 when its ship is hit.
TEST_F(AttackEndTest, AnAttackTriggersPassivesOfBothSides) {
    using Ids = std::vector<int>;
    const Ids timings{1, 3, 4, 5, 6, 8, 9, 13};
    // The last case reads this pointer in its preparation, so prepare must run after the skill has
    // been created.
    BattleSkillData* attack = nullptr;
    const struct {
        const char* what;
        std::function<void()> prepare;
        // Both sides carry the same eight passives, so these lists tell the attacker's timings
        // from the target's. A miss leaves 5 and 1, a critical hit adds 8 and 9, and a sunk target
        // answers with none.
        Ids ofHost, ofTarget;
        bool hostKeepsBuff;
    } cases[] = {
        {"a hit", [] {}, {5, 6}, {1, 3, 4}, false},
        {"a critical one", [&] { SetAttribute(Own(0), Attr::CRIT, 1); }, {5, 6, 8}, {1, 3, 4, 9}, false},
        {"a miss", [&] { SetAttribute(Foe(0), Attr::EVADE, 1); }, {5}, {1}, false},
        {"a kill", [&] { Foe(0).SetCurrentHp(100); }, {5, 6, 13}, {}, false},
        {"in another ship's turn", [&] { NextTurn(Foe(0)); }, {5}, {1, 3, 4}, false},
        {"under a buff", [&] { attack->CasterBuff = Own(0).BuffManager().GetBuffWithId(28); }, {}, {1, 3, 4}, true},
    };
    const auto answered = [&](const ShipObject& ship) {
        return Where(timings, [&](int id) { return SkillOf(ship, id).WasUsed(); });
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        for (const int id : timings) Rows(fmt::format("skill_info id={0} type=1 passive_trigger_time={0}", id));
        Rows(R"(skill_action id=1 type=1 int_param3=1
                skill_component id=1 skill_action=1
                skill_info id=99 skill_target=2 skill_components=1 damage_base=1001 attack_type=1 damage_type=1
                buff_info id=28 tag=1;28
                buff_info id=29 tag=1;29)");
        Begin({{.skills = timings}}, {{.skills = timings}, {}});
        for (ShipObject* ship : {&Own(0), &Foe(0), &Foe(1)}) Give(*ship, 28), Give(*ship, 29);
        attack = BattleSkillData::CreateBattleSkill(99, &Own(0).SkillManager());
        c.prepare();
        Use(*attack, {.targets = Ships{&Foe(0)}});

        EXPECT_EQ(answered(Own(0)), c.ofHost);
        EXPECT_EQ(answered(Foe(0)), c.ofTarget);
        EXPECT_EQ(Own(0).BuffManager().HasBuffWithId(28), c.hostKeepsBuff);
        // The target's buff 29 ends even after a miss. The host and the second foe were not
        // attacked, so theirs must last.
        EXPECT_FALSE(Foe(0).BuffManager().HasBuffWithId(29));
        EXPECT_TRUE(Own(0).BuffManager().HasBuffWithId(29) && Foe(1).BuffManager().HasBuffWithId(29));
    }
}

}  // namespace
