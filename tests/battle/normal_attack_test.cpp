#include "base/log_watch.h"
#include "battle/data/attack_effect_configs.h"
#include "battle/data/projectile_move_configs.h"
#include "battle/hp_cases.h"

namespace {

// Holds the shots until the test lets them land. Its ships have three weapons with two bullets each.
struct ShootingRange : BattleStage {
    struct Ship : ShipView {
        Ship(ShootingRange& range, float x) : range(range), x(x) {}
        Vector3 Position() const override { return {x, 0, 0}; }
        int GetWeaponCount(AttackWeaponType) const override { return 3; }
        int GetBulletCountOfWeapon(AttackWeaponType, int) const override { return 2; }
        int GetWeaponBulletCount(AttackWeaponType type, SideDirection) const override {
            return IsLaserType(type) ? 0 : 6;
        }
        int WeaponShoot(WeaponShot shot) override {
            const int weapon = range.shots.emplace_back(std::move(shot)).weapon;
            return weapon == kAllWeapons || weapon == 2 ? kAllWeapons : weapon + 1;
        }
        ShootingRange& range;
        float x;
    };

    std::unique_ptr<ShipView> CreateShipView(ShipObject& ship) override {
        return std::make_unique<Ship>(*this, ship.IsPlayerSide() ? 0 : 40);
    }
    Vector3 CurrentSpeed() const override { return {0, 0, speed}; }
    float CurrentForwardSpeed() const override { return speed; }
    void PlayRandomCriticalCloseup(AttackWeaponType, ShipObject&, ShipObject&, bool, float) override { ++closeups; }

    std::deque<WeaponShot> shots;
    float speed = 0;
    int closeups = 0;
};

struct NormalAttackTest : HpCasesTest {
    // The first own ship starts firing at all enemies; the first shot is fired within the call.
    void OpenFire(const std::string& weapon, const std::string& flight, const std::vector<TestShip>& foes,
                  int volleys = 1, int attackType = 1, float fleetSpeed = 0) {
        stage = range = std::make_shared<ShootingRange>();
        range->speed = fleetSpeed;
        File(AttackEffectPath("A"), "GunAttackEffectConfig { WeaponType = " + weapon + " }");
        File(ProjectileConfigPath("F"), flight);
        Rows(
            fmt::format("skill_action id=1 int_param1={}\n skill_component id=1 skill_action=1\n"
                        "skill_info id=1 skill_target=3 skill_components=1 damage_base=1001 attack_type={} "
                        "attack_effect=A projectile_config=F",
                        volleys, attackType));
        Begin({{.skills = {1}}}, foes);
        hasEnded = false;
        SkillOf(Own(0), 1).UseSkill({}, Guard(this, [this](SharedResult) { hasEnded = true; }));
        Step();
    }

    void Land(size_t index) {
        for (const BulletInfo& bullet : range->shots.at(index).bullets) bullet.OnHitCallback();
        range->shots[index].onAttackFinished();
    }

    std::shared_ptr<ShootingRange> range;
    bool hasEnded = false;
};

TEST_F(NormalAttackTest, DealsTheSkillsDamageWithEveryFactorAndASpreadOfFivePercent) {
    using enum EnumShipInfoAttr;
    const struct {
        const char* what;
        TestShip host, target;
        float damage;
    } cases[] = {
        {"plain", {}, {}, 100},
        {"evasion scales it", {}, {.attributes = {{EVADE, 0.25f}}}, 75},
        {"critical", {.attributes = {{CRIT, 1}, {CRIT_DMG_NON_BOSS_MODIFIER, 2}}}, {}, 300},
        {"defence", {}, {.defense = 1500}, 46.27f},
        {"blue beats red, strongly", {.color = 3}, {.color = 1}, 150},
        {"red against blue is weak, and never critical", {.attributes = {{CRIT, 1}}, .color = 1}, {.color = 3}, 65},
        {"purple", {.color = 4}, {.color = 1}, 100},
        {"modifiers multiply",
         {.attributes = {{DMG_DD_MODIFIER, 2},
                         {DMG_EXPLOSIVE_MODIFIER, 1.5f},
                         {DMG_COLOR_4_MODIFIER, 1.2f},
                         {DMG_BOSS_MODIFIER, 1.25f},
                         {DMG_MODIFIER_BLESS, 1.4f}}},
         {.attributes = {{DMG_RES_MODIFIER, 0.5f}}, .color = 4, .shipType = 1, .enemyClass = EnemyClass::Boss},
         315},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Rows("skill_action id=1");
        Begin({c.host}, {c.target});
        using C = SystemConfig;
        C::AffinityAdvantageStrongHitRate = C::AffinityDisadvantageWeakHitRate =
            C::AffinityDisadvantageCritRateDecrease = 1;
        C::AffinityAdvantageDamageIncreasePercent = 0.2f, C::StrongHitDamageIncreasePercent = 0.3f;
        C::AffinityDisadvantageDamageDecreasePercent = 0.1f, C::WeakHitDamageDecreasePercent = 0.25f;

        std::vector<float> shares;
        for (int i = 0; i < 100; ++i) {
            Foe(0).SetCurrentHp(1000);
            Act({1}, Own(0), {&Foe(0)});
            shares.push_back((1000 - Foe(0).GetCurrentHp()) / c.damage);
        }
        EXPECT_NEAR(std::ranges::min(shares), 0.955f, 0.0055f);
        EXPECT_NEAR(std::ranges::max(shares), 1.045f, 0.0055f);
    }
}

TEST_F(NormalAttackTest, OnlyTheFirstBulletOfAShotHurtsAndTheLastShotEndsTheAttack) {
    OpenFire("WeaponMainGun",
             "GunBulletMoveConfig { ShootBulletCount = 4, AttackTargetInterval = 0.15, AttackInterval = 0.45 }",
             {{}, {}}, 2);
    for (const auto& [seconds, fired] : {std::pair{0.1f, 1u}, {0.1f, 2u}, {0.4f, 2u}, {0.1f, 3u}, {0.2f, 4u}}) {
        Pass(seconds);
        ASSERT_EQ(range->shots.size(), fired);
    }
    ExpectNear(FoeHp(), {1000, 1000});
    ASSERT_EQ(range->shots[3].bullets.size(), 4u);
    range->shots[3].bullets[2].OnHitCallback();
    ExpectNear(FoeHp(), {1000, 900}, 5);

    for (const int shot : {3, 0, 2}) Land(shot);
    EXPECT_FALSE(hasEnded);
    Land(1);
    EXPECT_TRUE(hasEnded);
    ExpectNear(FoeHp(), {800, 800}, 10);
    for (const WeaponShot& shot : range->shots) EXPECT_TRUE(std::ranges::any_of(shot.bullets, &BulletInfo::IsAnimHit));
    EXPECT_EQ(range->closeups, 0);
}

TEST_F(NormalAttackTest, SunkShipsAreNotFiredAtAndAKillHasACloseUp) {
    OpenFire("WeaponMainGun", "GunBulletMoveConfig { }", {{.hp = 50}}, 3);
    EXPECT_EQ(range->closeups, 1);
    Land(0);
    Pass(1);
    EXPECT_EQ(range->shots.size(), 1u);
    EXPECT_TRUE(hasEnded);
}

TEST_F(NormalAttackTest, ASunkHostStopsFiringButItsShotsStillLand) {
    OpenFire("WeaponMainGun", "GunBulletMoveConfig { }", {{}, {}}, 2);
    Own(0).InstantKill();
    Pass(1);
    EXPECT_TRUE(hasEnded);
    ASSERT_EQ(range->shots.size(), 1u);
    Use(Own(0), 1);  // a later run doesn't cancel them
    Land(0);
    ExpectNear(FoeHp(), {900, 1000}, 5);
}

TEST_F(NormalAttackTest, GunsCanFireOneByOne) {
    OpenFire("WeaponMainGun", "GunBulletMoveConfig { GunShootOneByOne = true, AttackTargetInterval = 0 }",
             {{}, {}, {}, {}});
    ASSERT_EQ(range->shots.size(), 4u);
    for (int i = 0; i < 4; ++i) {
        EXPECT_EQ(range->shots[i].weapon, i % 3);
        EXPECT_EQ(range->shots[i].bullets.size(), 2u);
    }
}

TEST_F(NormalAttackTest, PlanesThatAreAllShotDownDoNoHarm) {
    OpenFire("WeaponBomberPlane1", "AirPlaneMoveConfig { AttackTargetInterval = 0, ShootBulletCount = 1 }",
             {{}, {.attributes = {{Attr::ANTIAIR, 1}}}}, 1, 3);
    Land(0);
    Land(1);
    EXPECT_EQ(range->shots[0].bullets.size(), 6u);
    ExpectNear(FoeHp(), {900, 1000}, 5);
    EXPECT_TRUE(hasEnded);
}

// The target is 40 away and moves across at 30, so a projectile with speed 50 hits it after a second.
TEST_F(NormalAttackTest, AimsAheadOfASailingFleet) {
    const char* planes =
        "AirPlaneMoveConfig { PlaneFlySpeed = 50, FlyCurveSegmentInfo = { ControlPointT = [ 0, 0.5, 0.9, 1 ] } }";
    const std::tuple<const char*, const char*, float> cases[] = {
        {"WeaponMainGun", "GunBulletMoveConfig { ProjectileSpeed = 50 }", 1},
        {"WeaponMissile1", "MissileMoveConfig { ProjectileSpeed = 60 }", 1},
        {"WeaponMissile1", "MissileMoveConfig { FlyType = Homing, ProjectileSpeed = 100 }", 1.5f},
        {"WeaponMainGun", "LaserProjectileConfig { }", 0},
        {"WeaponBomberPlane1", planes, 1.5f},
        {"WeaponTorpedoPlane1", planes, 2.5f},
        {"WeaponTorpedo", "TorpedoMoveConfig { ProjectileSpeed = 20 }", 2},  // too slow to hit it
    };
    for (const auto& [weapon, flight, seconds] : cases) {
        OpenFire(weapon, flight, {{}}, 1, 1, 30);
        EXPECT_NEAR(range->shots.at(0).targetPosition.z, 30 * seconds, 0.01) << flight;
        EXPECT_NEAR(range->shots[0].bullets.at(0).TargetPosition.z, 30 * seconds, 0.01) << flight;
    }
}

TEST_F(NormalAttackTest, EndsWithoutAWeaponOrABullet) {
    ExpectError("does not have weapon : WeaponLaser1");
    OpenFire("WeaponLaser1", "LaserProjectileConfig { }", {{}});
    EXPECT_TRUE(hasEnded && range->shots.empty());

    OpenFire("WeaponAntiAir", "GunBulletMoveConfig { }", {{}});
    Land(0);
    EXPECT_TRUE(hasEnded);
    EXPECT_EQ(Foe(0).GetCurrentHp(), 1000);
}

TEST_F(NormalAttackTest, APassiveAgainstHitsIsTriggeredOnceForEachHit) {
    Rows(
        "skill_action id=1 int_param1=3\n skill_action id=2 type=47 ref_attr_id=1003 float_param1=1\n"
        "skill_component id=2 skill_action=2\n skill_info id=44 type=1 skill_target=1 passive_trigger_time=44 "
        "skill_components=2");
    Begin({{.attributes = {{Attr::BATTLE_LIFE_STEAL_MODIFIER, 0.5f}}}}, {{.skills = {44}}});
    Own(0).SetCurrentHp(100);
    Act({1}, Own(0), {&Foe(0)});
    EXPECT_EQ(Foe(0).GetShipAttribute(Attr::SPEED), 103);
    EXPECT_NEAR(Own(0).GetCurrentHp(), 100 + (1000 - Foe(0).GetCurrentHp()) / 2, 0.01);
}

TEST_F(NormalAttackTest, TagsLetAnAttackIgnoreShieldsAndBlocks) {
    Rows("skill_action id=1\n buff_info id=1 tag=1;16\n buff_info id=2 tag=1;17;18");
    Begin({{.attributes = {{Attr::BATTLE_IGNORE_DEFENSE, 1}}}}, {{.defense = 3000}});
    Give(Foe(0), 1, 2, 500);
    Give(Own(0), 2);
    Act({1}, Own(0), {&Foe(0)});
    ExpectNear(FoeHp(), {900}, 5);
    EXPECT_EQ(hints, (std::vector<std::string>{"LOC_BATTLELOG_DEFENSE_IGNORE", "LOC_BATTLELOG_SHIELD_IGNORE",
                                               "LOC_BATTLELOG_IGNORE_BLOCK_DAMAGE"}));
}

}  // namespace
