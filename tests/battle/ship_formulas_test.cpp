// Formulas between two ships, and a ship's action bar.
#include "battle/battle_test.h"

class ShipFormulasTest : public BattleTest {
protected:
    using Ship = const ShipObject&;

    // Uses attribute numbers, like the rows.
    static std::map<Attr, float> Numbered(const std::map<int, float>& values) {
        std::map<Attr, float> attributes;
        for (const auto& [number, value] : values) attributes[Attr(number)] = value;
        return attributes;
    }
};

TEST_F(ShipFormulasTest, EachFactorUsesTheRightAttributesOfBothShips) {
    const auto ofDamage = [](int type) {
        return [=](Ship target, Ship by) { return target.CalculateDamageTypeDamageModifier(DamageType(type), &by); };
    };
    const auto ofHit = [](int type) {
        return [=](Ship target, Ship by) { return target.CalculateHitRate(AttackType(type), &by); };
    };
    const auto ofNature = [](int type) {
        return
            [=](Ship target, Ship by) { return target.CalculateNatureTypeDamageModifier(SkillNatureType(type), &by); };
    };
    const auto of = [](auto formula) { return [=](Ship target, Ship by) { return (target.*formula)(&by); }; };
    const auto ofCrit = [](bool ignoresRes) {
        return [=](Ship target, Ship by) { return target.CalculateCriticalRate(&by, ignoresRes); };
    };
    using S = ShipObject;
    const struct {
        const char* what;
        std::function<float(Ship, Ship)> formula;
        int ofAttacker, ofTarget;  // set to 2 and 0.25
        float factor = 1.5f;
        TestShip target = {};
    } cases[] = {
        {"a destroyer", of(&S::CalculateShipTypeDamageModifier), 50, 55, 1.5f, {.shipType = 1}},
        {"a carrier", of(&S::CalculateShipTypeDamageModifier), 53, 58, 1.5f, {.shipType = 4}},
        {"type 9", of(&S::CalculateShipTypeDamageModifier), 54, 59, 1.5f, {.shipType = 9}},
        {"type 8 has none", of(&S::CalculateShipTypeDamageModifier), 54, 59, 1, {.shipType = 8}},
        {"red", of(&S::CalculateShipColorTypeDamageModifier), 60, 64, 1.5f, {.color = 1}},
        {"purple", of(&S::CalculateShipColorTypeDamageModifier), 63, 67, 1.5f, {.color = 4}},
        {"explosion", ofDamage(1), 76, 80},
        {"energy", ofDamage(4), 79, 83},
        {"a detonation has none", ofDamage(5), 80, 84, 1},
        {"fire", ofDamage(6), 94, 96},
        {"flooding", ofDamage(7), 95, 97},
        {"a heal", ofDamage(8), 98, 99},
        {"all damage", of(&S::CalculateDamageModifier), 92, 93},
        {"a blessing", of(&S::CalculateDamageModifierForBless), 170, 171},
        {"from a skill", ofNature(1), 172, 173},
        {"from something else", ofNature(2), 172, 173, 1},
        {"a boss", of(&S::CalculateShipBossTypeDamageModifier), 166, 166, 2, {.enemyClass = EnemyClass::Boss}},
        {"an elite", of(&S::CalculateShipBossTypeDamageModifier), 167, 167, 2, {.enemyClass = EnemyClass::Elite}},
        {"critical, a boss",
         of(&S::CalculateShipBossTypeCritDamageModifier),
         168,
         168,
         2,
         {.enemyClass = EnemyClass::Boss}},
        {"critical, no boss", of(&S::CalculateShipBossTypeCritDamageModifier), 169, 169, 2},
        {"critical rate", ofCrit(false), 7, 9},
        {"critical rate, unresisted", ofCrit(true), 7, 9, 2},
        {"critical damage", of(&S::CalculateCriticalDamage), 8, 10},
        {"accuracy and evasion", ofHit(1), 5, 6},
        {"of guns, added to 1", ofHit(1), 68, 72, 2.25f},
        {"of missiles", ofHit(4), 71, 75, 2.25f},
        {"no attack hits nothing", ofHit(0), 5, 6, 0},
        {"planes: 0.25 * (1 - 2)", of(&S::CalculatePlaneDropRate), 13, 4, -0.25f},
    };
    for (auto c : cases) {
        c.target.attributes = Numbered({{c.ofTarget, 0.25f}});
        Begin({{.attributes = Numbered({{c.ofAttacker, 2}})}}, {c.target});
        EXPECT_EQ(c.formula(Foe(0), Own(0)), c.factor) << c.what;
    }
}

TEST_F(ShipFormulasTest, BuffsAndDebuffsHaveDifferentHitChances) {
    const struct {
        const char* what;
        bool isBuff;
        std::map<int, float> caster, target;
        float chance;
    } cases[] = {
        {"a buff", true, {{101, 0.8f}}, {{102, 0.5f}}, 0.4f},
        {"even", false, {}, {}, 0.9293f},
        {"resistance higher by a half", false, {{11, 0.25f}}, {{12, 0.75f}}, 0.5f},
        {"accuracy higher by a half", false, {{11, 0.5f}}, {}, 0.9495f},
        {"hopeless", false, {}, {{12, 2}}, 0.05f},
        {"resistance is ignored down to 0", false, {{175, 5}}, {{12, 2}}, 0.9293f},
        {"and so is accuracy", false, {{11, 1}}, {{12, 0.5f}, {174, 5}}, 0.5f},
    };
    for (const auto& c : cases) {
        Begin({{.attributes = Numbered(c.caster)}}, {{.attributes = Numbered(c.target)}});
        EXPECT_NEAR(Foe(0).CalculateBuffHit(&Own(0), c.isBuff), c.chance, 0.0001f) << c.what;
        EXPECT_EQ(Foe(0).CalculateBuffHit(&Foe(0), c.isBuff), 1) << c.what;
    }
}

TEST_F(ShipFormulasTest, DefenceLeavesAShareOfAHit) {
    const struct {
        float defense, ignored;
        bool isAoe, isIgnoreDef;
        float left;
    } cases[] = {
        {0, 0, false, false, 1000},       {500, 0, false, false, 759},        {3000, 0, false, false, 265},
        {10000, 0, false, false, 151.1f}, {3000, 0.5f, false, false, 462.7f}, {3000, 1.5f, false, false, 1000},
        {1000, 0, true, false, 293.2f},   {10000, 0, true, true, 1000},
    };
    for (const auto& c : cases) {
        Begin({{.attributes = Numbered({{153, c.ignored}})}},
              {{.defense = c.defense, .attributes = Numbered({{108, 0.5f}})}});
        const DamageInfo hit{.IsIgnoreTargetDef = c.isIgnoreDef, .IsAoe = c.isAoe, .Damage = 1000};
        EXPECT_NEAR(Foe(0).CalculateTokenDamage(hit, &Own(0)), c.left, 0.1f) << c.defense;
    }
}

TEST_F(ShipFormulasTest, TheActionBarIsChangedAndStolen) {
    const struct {
        const char* what;
        bool steals;
        float before, share;
        bool isOfCurrent;
        float resistance, answer, after;
    } cases[] = {
        {"at most all is taken, and then resisted", false, 900, -1.5f, false, 0.25f, -750, 150},
        {"a gain is enhanced and not resisted", false, 100, 1.5f, false, 0.25f, 2000, 2100},
        {"a loss takes the overflow too", false, 1200, -0.5f, false, 0, -700, 500},
        {"of the current value", false, 400, -0.5f, true, 0, -200, 200},
        {"of an overflowing one: of the full bar", false, 1200, 0.25f, true, 0, 500, 1700},
        {"never below 0", false, 100, -0.5f, false, 0, -500, 0},
        {"only what is there is stolen", true, 300, 0.5f, false, 0, 300, 0},
        {"a theft loses the overflow", true, 1400, 0.5f, false, 0, 500, 500},
        {"a resisted theft of the current value", true, 800, 0.5f, true, 0.25f, 300, 500},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Begin({{.attributes = Numbered({{160, c.resistance}})}}, {{}});
        ShipObject& ship = Own(0);
        ship.SetActionValue(c.before);
        EXPECT_EQ(
            c.steals ? ship.StealActionBar(c.share, c.isOfCurrent) : ship.ChangeActionBar(c.share, c.isOfCurrent, 2),
            c.answer);
        EXPECT_EQ(ship.ActionValue(), c.after);
        EXPECT_EQ(ship.CurReducedActionBarValue, c.steals ? c.answer : std::max(0.0f, -c.answer));
    }
}
