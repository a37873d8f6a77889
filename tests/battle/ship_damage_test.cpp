// Effects of hits and heals on a ship and its allies, including death and revival.
#include "battle/battle_test.h"

class ShipDamageTest : public BattleTest {
protected:
    using Hp = std::vector<float>;
    static constexpr int kSharesCritical = 1, kSharesFinal = 2, kSharesFirst = 3;  // skills sharing 50, 25, 50 %
    static constexpr int kPlain = 1, kProtected = 53, kUnkillable = 15, kBlock = 16, kPiercesBlock = 18,
                         kPiercesUnkillable = 36, kBlocksRevival = 41;  // buffs

    void BeginWith(const std::vector<TestShip>& own, const TestShip& foe = {}) {
        Rows(R"(skill_passive_enhance id=1 type=22 int_param1=1 float_param1=0.5
                skill_passive_enhance id=2 type=21 float_param1=0.25
                skill_passive_enhance id=3 type=21 int_param1=1 float_param1=0.5
                skill_passive_enhance id=4 type=22 float_param1=0.25
                buff_info id=53 tag=1;53 skill_id=4)");
        for (const int id : {1, 2, 3, 4}) Rows(fmt::format("skill_info id={0} type=1 passive_enhance={0}", id));
        for (const int id : {1, 15, 16, 18, 36, 41}) Rows(fmt::format("buff_info id={0} tag=1;{0}", id));
        Begin(own, {foe});
    }

    DamageInfo Strike(float damage, DamageInfo hit = {.IsDirectlyAttacked = true}, int actionId = 0) {
        hit.Target = &Own(0);
        hit.IsHit = true;
        hit.SetDamage(damage);
        Own(0).OnDirectlyHit(hit, &Foe(0), actionId);
        return hit;
    }
};

TEST_F(ShipDamageTest, AlliesShareTheExtraDamageOfACriticalHit) {
    const TestShip sharer{.skills = {kSharesCritical}};
    BeginWith({{}, sharer, sharer, sharer});
    Own(2).InstantKill();
    Strike(400, {.IsCritical = true, .IsDirectlyAttacked = true, .CritDamageRatio = 2});
    EXPECT_EQ(OwnHp(), (Hp{775, 900, 0, 925}));  // a quarter of 400, then of 300

    Strike(100);
    Strike(100, {.IsCritical = true, .CritDamageRatio = 2});  // not direct
    EXPECT_EQ(OwnHp(), (Hp{575, 900, 0, 925}));
}

TEST_F(ShipDamageTest, AProtectorTakesItsShareThroughItsOwnDefenceWhileItLives) {
    BeginWith({{}, {.defense = 1000}});
    Own(0).BuffManager().AddBuff(&Own(0), &Own(1), kProtected, 2);
    Strike(400);
    EXPECT_EQ(Own(0).GetCurrentHp(), 700);
    EXPECT_NEAR(Own(1).GetCurrentHp(), 1000 - 58.64f, 0.01f);

    Own(1).InstantKill();
    Strike(400);
    EXPECT_EQ(Own(0).GetCurrentHp(), 300);
}

TEST_F(ShipDamageTest, OneAllyTakesAShareIgnoringItsDefenceAndShield) {
    const TestShip sharer{.defense = 1000, .skills = {kSharesFinal}};
    BeginWith({{}, {}, sharer, sharer});
    Give(Own(0), kPlain, 2, 100);
    Give(Own(2), kPlain, 2, 500);
    const DamageInfo hit = Strike(400);
    EXPECT_EQ(OwnHp(), (Hp{800, 1000, 900, 1000}));
    EXPECT_EQ(hit.ShieldDamage, 100);
    EXPECT_EQ(hit.DirectDamage, 300);
}

TEST_F(ShipDamageTest, OnlyTheFirstAllySharesTheFirstHitOfAWave) {
    BeginWith({{}, {.skills = {kSharesFirst}}});
    Strike(100);
    Strike(100);
    EXPECT_EQ(OwnHp(), (Hp{850, 950}));
    Hub().OnBattleRoundInit();
    Strike(100);
    EXPECT_EQ(OwnHp(), (Hp{800, 900}));

    BeginWith({{}, {}, {.skills = {kSharesFirst}}});
    Strike(100);
    EXPECT_EQ(OwnHp(), (Hp{900, 1000, 1000})) << "only the first ally is asked, and it does not share";
}

TEST_F(ShipDamageTest, TheCapHoldsForAllHitsOfOneAction) {
    BeginWith({{.attributes = {{Attr::BATTLE_DAMAGE_CAP_BY_MAX_HP, 0.25f}}}});
    for (const float taken : {200, 50, 0}) EXPECT_EQ(Strike(200, {}, 7).RealDamage, taken);
    EXPECT_EQ(Strike(400, {}, 0).RealDamage, 50);  // shared damage is reduced by the excess of the last action
    EXPECT_EQ(Strike(200, {}, 8).RealDamage, 200);
}

TEST_F(ShipDamageTest, TagsDecideWhatADeadlyHitDoes) {
    const struct {
        const char* what;
        int ofTarget, ofAttacker;
        DamageInfo hit;
        float hp;
        bool canRevive = true;
    } cases[] = {
        {"exactly all", kPlain, kPlain, {}, 0},
        {"unkillable", kUnkillable, kPlain, {}, 1},
        {"unkillable, pierced", kUnkillable, kPiercesUnkillable, {}, 0},
        {"blocked", kBlock, kPlain, {}, 1000},
        {"a block, pierced", kBlock, kPiercesBlock, {}, 0},
        {"a buff's damage pierces no block", kBlock, kPiercesBlock, {.IsFromBuff = true}, 1000},
        {"a direct hit forbids revival", kPlain, kBlocksRevival, {.IsDirectlyAttacked = true}, 0, false},
        {"another does not", kPlain, kBlocksRevival, {}, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        BeginWith({{}});
        Give(Own(0), c.ofTarget);
        Give(Foe(0), c.ofAttacker);
        const DamageInfo hit = Strike(1000, c.hit);
        EXPECT_EQ(Own(0).GetCurrentHp(), c.hp);
        EXPECT_EQ(Own(0).IsAlive(), c.hp > 0);
        EXPECT_EQ(hit.IsTargetKilled, c.hp == 0);
        EXPECT_EQ(hit.RealDamageBeforeBlock, c.hp == 1000 ? 1000 : 0);
        EXPECT_EQ(Own(0).PendingRevive(1, 0), c.canRevive);
    }

    BeginWith({{}});
    Give(Own(0), kUnkillable);
    Hit(Own(0), 1000);
    EXPECT_FALSE(Own(0).IsAlive()) << "a hit from nobody sinks the unkillable too";
}

TEST_F(ShipDamageTest, AKillIsOnlyPredictedForMoreThanHitPointsAndShield) {
    BeginWith({{}});
    Give(Own(0), kPlain, 2, 100);
    const auto kills = [&](DamageInfo hit) { return Own(0).PreCheckIfWillBeKilled(hit, &Foe(0)); };
    EXPECT_FALSE(kills({.Damage = 1100}));
    EXPECT_TRUE(kills({.Damage = 1101}));
    EXPECT_TRUE(kills({.IsIgnoreShield = true, .Damage = 1001}));
    Give(Own(0), kBlock);
    EXPECT_FALSE(kills({.Damage = 5000}));
}

TEST_F(ShipDamageTest, ASinkingShipStillReboundsWhatItHasLostAndAFleetBossNeverSinks) {
    const std::map<Attr, float> rebounds{{Attr::REBOUND_DAMAGE_RATIO, 0.5f}};
    BeginWith({{.hp = 400, .attributes = rebounds}}, {.defense = 5000, .attributes = rebounds});
    Strike(900);
    EXPECT_EQ(Foe(0).GetCurrentHp(), 800);
    EXPECT_EQ(Strike(900).RealDamage, 0);

    BeginWith({{}});
    Own(0).Data().IsFleetBoss = true;
    Strike(5000);
    EXPECT_EQ(Strike(300).RealDamage, 300);
    EXPECT_TRUE(Own(0).IsAlive());
}

TEST_F(ShipDamageTest, NegativeDamageHealsNothing) {
    BeginWith({{.attributes = {{Attr::AOE_DMG_RES_MODIFIER, 3}}}});
    EXPECT_EQ(Strike(-50).RealDamage, 0);
    EXPECT_EQ(Strike(50, {.IsAoe = true}).RealDamage, 0);
    EXPECT_EQ(Strike(NAN).RealDamage, 0);
    EXPECT_EQ(Own(0).GetCurrentHp(), 1000);
}

TEST_F(ShipDamageTest, HealsStopAtTheReducedMaximum) {
    BeginWith({{.attributes = {{Attr::HEAL_TOKEN_RES_MODIFIER, 0.5f}}}});
    ShipObject& ship = Own(0);
    ship.DecreaseMaxHp(-100);
    EXPECT_EQ(ship.GetCurrentHp(), 900);
    Strike(200);
    DamageInfo heal{.Target = &ship, .IsHeal = true, .Damage = 1000};
    ship.TakeHealOrDamage(heal, nullptr);
    EXPECT_EQ((Hp{heal.Damage, heal.RealDamage, ship.GetCurrentHp()}), (Hp{500, 200, 900}));

    ship.DecreaseMaxHp(5000);
    ship.IncreaseMaxHp(100);
    EXPECT_EQ((Hp{ship.GetRealMaxHp(), ship.GetCurrentHp()}), (Hp{600, 500}));
}

TEST_F(ShipDamageTest, LifeStealCountsTheRealLossOfEachTarget) {
    Rows("skill_action id=1 type=78 int_param1=200");
    Begin({{.attributes = {{Attr::BATTLE_LIFE_STEAL_MODIFIER, 0.5f}, {Attr::HEAL_MODIFIER, 2}}}},
          {{.hp = 40},
           {.attributes = {{Attr::BATTLE_LIFE_STEAL_RES_MODIFIER, 0.75f}}},
           {.attributes = {{Attr::BATTLE_LIFE_STEAL_BY_OTHERS_MODIFIER, 0.25f}}}});
    Own(0).SetCurrentHp(100);
    Act({1}, Own(0), Foe(0).OwnSide());
    EXPECT_EQ(Own(0).GetCurrentHp(), 100 + 40 + 50 + 300);
}

TEST_F(ShipDamageTest, ARevivedShipHasNoBuffsAndAtLeastOnePoint) {
    BeginWith({{}});
    Give(Own(0), kPlain);
    Own(0).InstantKill();
    Own(0).PendingRevive(0, 2);
    EXPECT_FALSE(Own(0).IsAlive());
    GamePlay().TriggerPendingRevive();
    EXPECT_EQ((Hp{Own(0).GetCurrentHp(), Own(0).ActionValue()}), (Hp{1, 1000}));
    EXPECT_TRUE(Own(0).IsAlive() && !Own(0).IsPendingRevive());
    EXPECT_TRUE(Own(0).BuffManager().GetAllBuffList().empty());
}
