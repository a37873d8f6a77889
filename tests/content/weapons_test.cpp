// Tests the weapons of the game's ships, at both speeds and with short and long frames.
#include <gtest/gtest.h>

#include <regex>
#include <set>
#include <thread>

#include "base/log_watch.h"
#include "battle/level_battles.h"
#include "battle/skills/actions/skill_action_type.h"
#include "battle/weapons/air_plane_instance_controller.h"
#include "battle/weapons/anti_air_guns.h"
#include "battle/weapons/bombs.h"
#include "battle/weapons/launchers.h"
#include "battle/weapons/skill_effects.h"
#include "battle/weapons/special_effects.h"
#include "battle/weapons/summon_anim_controller.h"
#include "battle/weapons/torpedo_controller.h"
#include "config/buff_info_raw.h"
#include "config/skill_action_raw.h"
#include "config/skill_component_raw.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/audio/sound_group.h"
#include "engine/frame.h"
#include "engine/scene/scenes.h"
#include "framework/assets/version_update.h"
#include "framework/assets/versions.h"

namespace {

const std::string kBattleFx = GlobalDefine::BATTLE_EFFECTS_PREFAB_PATH;

struct Pace {
    float frame, ratio;
};
constexpr Pace kPaces[] = {{0.05f, 1}, {0.04f, 1.5f}, {0.33f, 1}, {0.33f, 1.5f}};

struct Weapons : testing::Test, Tracked {
    Weapons() {
        AddAssetTypes();
        InitializeVersions();
        OpenGameDatabase();
        SystemConfig::Initialize();
        ForceInitTables(true);
        pools = &Make(R"(object "Pools" { GamePoolManager { PoolType = Battle }, SpawnPool { poolName = "All" } })");
        GlobalParticleEmitterManager::sInitialize();
        BattleManager::Initialize(level_battles::BattleOf(level_battles::LevelsOf<campaign_level_raw>()[0], {}));
        SetPace(kPaces[0]);
    }
    ~Weapons() override {
        BattleManager::Release();
        ships.clear();
        kit.reset();
        DestroySingletons();
    }

    static SceneObject& Make(const std::string& text) {
        return SceneObject::Instantiate(*std::static_pointer_cast<Prefab>(LoadTextAsset(text, "a.prefab"))->root);
    }

    void SetPace(Pace pace) {
        frame = pace.frame;
        Battle().Timer().SetEngineTimeScale(pace.ratio > 1 ? 2.7f : 1, pace.ratio, 0);
    }

    void Run(float gameSeconds) const {
        for (const double end = Clock::Instance().game.Now() + gameSeconds; Clock::Instance().game.Now() < end;)
            Frame::Instance().Step(frame);
    }

    // The game's time stops while loading.
    static void Load(const bool& isLoaded) {
        for (int i = 0; i < 30'000 && !isLoaded; ++i)
            Frame::Instance().Step(0), std::this_thread::sleep_for(std::chrono::milliseconds(1));
        ASSERT_TRUE(isLoaded);
    }

    ShipViewController& Launch(const std::string& name, const Vector3& place = Vector3(0)) {
        const Prefab& body = Need(kit->Load<Prefab>(GlobalDefine::SHIP_BODY_PREFAB_PATH + name + ".prefab"), "ship");
        SceneObject& model = SceneObject::Instantiate(*body.root, place, kNoRotation);
        auto& ship = *ships.emplace_back(std::make_unique<ShipViewController>(model, *kit, true));
        bool isLoaded = false;
        ship.LoadShipWeaponsAndAttachments(1, 1, Guard(this, [&] { isLoaded = true; }));
        Load(isLoaded);
        return ship;
    }

    template <class T>
    T& Data(const std::string& path) {
        return Need(kit->Load<T>(path), path.c_str());
    }

    // Counts the callbacks of a shot.
    struct Heard : Tracked {
        std::vector<int> hits;
        int ends = 0, hitsAtEnd = 0;
        std::vector<AntiAirTarget*> flying;
    };

    WeaponShot Salvo(const std::string& effect, const std::string& flight, int bullets, Heard& heard,
                     const Vector3& target = {-55, 1, 8}) {
        WeaponShot shot;
        shot.effectConfig = &Data<AttackEffectConfigBase>(AttackEffectPath(effect));
        shot.projectileConfig = &Data<ProjectileMoveConfigBase>(ProjectileConfigPath(flight));
        shot.weaponType = shot.effectConfig->WeaponType;
        shot.targetSide = SideDirection::Left;
        shot.targetPosition = target;
        heard.hits.assign(bullets, 0);
        for (int i = 0; i < bullets; ++i)
            shot.bullets.push_back({true, i % 2 == 0, 0, target, Guard(&heard, [&heard, i] { ++heard.hits[i]; })});
        shot.onAttackFinished = Guard(&heard, [&heard] {
            ++heard.ends;
            heard.hitsAtEnd = std::accumulate(heard.hits.begin(), heard.hits.end(), 0);
        });
        shot.onAntiAirTargetSpawn = Guard(&heard, [&heard](AntiAirTarget* one) { heard.flying.push_back(one); });
        return shot;
    }

    static void ExpectAllLanded(const Heard& heard) {
        EXPECT_EQ(heard.hits, std::vector<int>(heard.hits.size(), 1));
        EXPECT_EQ(heard.ends, 1);
        EXPECT_EQ(heard.hitsAtEnd, std::ssize(heard.hits));
    }

    // Counts all scene objects, or the active ones with this name.
    static int Count(const std::string& name = "") {
        const auto below = [&](const auto& self, const auto& objects) -> int {
            int count = 0;
            for (const auto& object : objects)
                count +=
                    (name.empty() || (object->IsActive() && object->Name() == name)) + self(self, object->Children());
            return count;
        };
        return below(below, Scenes::Instance().Active().Roots());
    }

    std::optional<AssetLoadKit> kit{std::in_place};
    std::vector<std::unique_ptr<ShipViewController>> ships;
    SceneObject* pools;
    float frame = 0;
};

std::vector<const skill_info_raw*> AttacksOf(ship_info_raw& ship) {
    std::vector<const skill_info_raw*> attacks;
    for (const skill_info_raw* skill : ship.GetSkills())
        if (!skill->attack_effect.empty()) attacks.push_back(skill);
    return attacks;
}

}  // namespace

TEST_F(Weapons, EveryAssetAndSoundNamedByEffectsExists) {
    const std::regex path("\"(Assets/[^\"]+)\""), sound("Sound = \"(\\w+)\"");
    for (const char* folder : {"content/assets/Prefab/Battle/Effects", "content/assets/Prefab/Effect/Ship"})
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder)) {
            if (file.is_directory()) continue;
            SCOPED_TRACE(file.path());
            const std::string text = TextOfFile(file.path());
            EXPECT_TRUE(kit->Load<Asset>("Assets/InnerResources" + file.path().string().substr(14)));
            for (std::sregex_iterator match(text.begin(), text.end(), path), end; match != end; ++match)
                EXPECT_TRUE(Versions::Instance().Contains((*match)[1])) << (*match)[1];
            for (std::sregex_iterator match(text.begin(), text.end(), sound), end; match != end; ++match)
                EXPECT_TRUE(std::filesystem::exists("content/sounds/effects/BattleSFX/" + (*match)[1].str() + ".sox"));
        }
    for (const buff_info_raw* buff : buff_info_raw::GetDataList())
        if (!buff->buff_effect.empty())
            Data<Prefab>(GlobalDefine::BATTLE_SKILL_EFFECTS_PREFAB_PATH + buff->buff_effect + ".prefab");

    std::set<EffectSpawnPositionType> placements;
    for (const skill_component_raw* component : skill_component_raw::GetDataList())
        for (const auto* action : RowsOf<skill_action_raw>(component->skill_action))
            if (SkillActionType(action->type) == SkillActionType::PlayEffect)
                placements.insert(
                    Data<SkillEffectConfigBase>(AttackEffectPath(action->string_param)).EffectPositionType);
    EXPECT_EQ(placements.size(), 5u);
}

TEST_F(Weapons, EveryShipFiresTheWeaponsOfItsSkills) {
    std::set<AttackWeaponType> weapons;
    std::set<EMissileFlyType> missiles;
    std::set<AirPlaneAttackType> paths;
    std::set<std::string> fired;
    for (ship_info_raw* row : ship_info_raw::GetDataList()) {
        ShipViewController& ship = Launch(row->prefab_name);
        EXPECT_TRUE(!row->nation ||
                    !ship.ShipConfig()->AttachmentConfig.AntiAirGunConfig->LongRangeAntiAirGun.EmitPositions.empty())
            << row->id;
        for (const WeaponControllerBase* weapon : ship.ShipConfig()->WeaponConfig.AllWeapons())
            if (const auto* gun = dynamic_cast<const GunController*>(weapon))
                EXPECT_TRUE(
                    std::filesystem::exists("content/sounds/effects/BattleSFX/" + gun->GunShootSFXType + ".sox"));
        for (const skill_info_raw* skill : AttacksOf(*row)) {
            SCOPED_TRACE(skill->id);
            const AttackWeaponType type =
                Data<AttackEffectConfigBase>(AttackEffectPath(skill->attack_effect)).WeaponType;
            const auto* flight = &Data<ProjectileMoveConfigBase>(ProjectileConfigPath(skill->projectile_config));
            weapons.insert(type);
            if (const auto* missile = dynamic_cast<const MissileMoveConfig*>(flight)) missiles.insert(missile->FlyType);
            if (const auto* plane = dynamic_cast<const AirPlaneMoveConfig*>(flight))
                paths.insert(plane->PlaneAttackType);
            for (const SideDirection side : {SideDirection::Left, SideDirection::Right, SideDirection::Front})
                EXPECT_GT(ship.GetWeaponBulletCountToTargetSide(type, side), 0);
            // The levels are balanced for this number.
            EXPECT_TRUE(!IsAirPlane(type) || ship.GetWeaponControllers(type).size() == 3);

            if (!fired.insert(skill->attack_effect + skill->projectile_config).second) continue;
            for (const Pace pace : kPaces) {
                SetPace(pace);
                Heard heard;
                const int bullets = ship.GetWeaponBulletCountToTargetSide(type, SideDirection::Left);
                ship.WeaponShoot(Salvo(skill->attack_effect, skill->projectile_config, bullets, heard), nullptr);
                for (int waited = 0; waited < 20 && heard.ends == 0; ++waited) Run(0.5f);
                frame = 0.33f;
                Run(8);
                ExpectAllLanded(heard);
            }
        }
        ship.Dispose();
    }
    EXPECT_EQ(weapons.size(), 8u);
    EXPECT_EQ(missiles.size(), 3u);
    EXPECT_EQ(paths.size(), 5u);
}

TEST_F(Weapons, ARepeatedSalvoReusesItsObjects) {
    SetPace({0.3f, 1});
    for (const auto& [name, effect, flight] : {std::tuple{"Stormhold", "MainGun", "HeavyShell"},
                                               {"Greywake", "Torpedo", "Torpedo"},
                                               {"AmberTide", "Missile", "Rocket"},
                                               {"SilentLedger", "Beam", "Beam"},
                                               {"Heronwing", "Bomber", "Bomber"}}) {
        SCOPED_TRACE(name);
        ShipViewController& ship = Launch(name);
        const auto& config = Data<AttackEffectConfigBase>(AttackEffectPath(effect));
        for (const std::string& path :
             {config.MuzzleEffectPrefabPath, config.HitShipEffectPrefabPath, config.HitWaterEffectPrefabPath})
            if (!path.empty()) Data<Prefab>(path);
        const auto fire = [&, effect = effect, flight = flight] {
            Heard heard;
            const int bullets = ship.GetWeaponBulletCountToTargetSide(config.WeaponType, SideDirection::Left);
            ship.WeaponShoot(Salvo(effect, flight, bullets, heard), nullptr);
            Run(12);
            return Count();
        };
        fire();
        const int objects = fire();
        for (int salvo = 0; salvo < 2; ++salvo) EXPECT_EQ(fire(), objects);
    }
    for (const char* name :
         {"Shell", "MainGun", "ShellHit", "ShellSplash", "Torpedo", "SmokingMissile", "Beam", "Bomber", "Bomb"})
        EXPECT_EQ(Count(name), 0) << name;
}

TEST_F(Weapons, EveryProjectileEndsAtItsTarget) {
    const auto flight = [&](const char* name) { return &Data<ProjectileMoveConfigBase>(ProjectileConfigPath(name)); };
    for (const Pace pace : kPaces)
        for (const Vector3 target : {Vector3(30, 1, 50), Vector3(1, 1, 0.5f), Vector3(0, 2, 0)})
            for (const auto& [prefab, moves] : {std::pair{"Shell", "HeavyShell"},
                                                {"Missile", "Rocket"},
                                                {"Missile", "Mortar"},
                                                {"Missile", "Missile"},
                                                {"Torpedo", "Torpedo"},
                                                {"AirTorpedo", "Bomber"},
                                                {"RocketBomb", "Bomber"}}) {
                SCOPED_TRACE(
                    fmt::format("{} as {} at {} x {}, to z = {}", prefab, moves, pace.frame, pace.ratio, target.z));
                SetPace(pace);
                SceneObject& flown = *PooledEffects::Spawn(kBattleFx + "Bullet/" + prefab, {0, 2, 0});
                std::vector<Vector3> ends;
                const Callback<void()> onEnd = Guard(this, [&] { ends.push_back(flown.Position()); });
                BulletInfo info;
                info.TargetPosition = target;
                if (auto* missile = flown.GetComponent<MissileController>())
                    missile->Shoot(info, *dynamic_cast<MissileMoveConfig*>(flight(moves)), onEnd);
                else if (auto* shell = flown.GetComponent<BulletController>())
                    shell->Shoot(info, *dynamic_cast<GunBulletMoveConfig*>(flight(moves)), onEnd);
                else if (auto* torpedo = flown.GetComponent<TorpedoController>())
                    torpedo->Shoot(info, *dynamic_cast<TorpedoMoveConfig*>(flight(moves)), onEnd);
                else if (auto* bomb = flown.GetComponent<AirStrikeBulletController>())
                    bomb->BulletInfo = info, bomb->Shoot(onEnd);

                Vector3 last = flown.Position();
                for (int i = 0; i < 200 && ends.empty(); ++i) last = flown.Position(), Frame::Instance().Step(frame);
                ASSERT_EQ(ends.size(), 1u);
                const bool runsInWater = std::string_view(prefab).ends_with("Torpedo");
                EXPECT_LT(glm::distance(ends[0], runsInWater ? AtHeight(target, -0.5f) : target), 0.001f);
                // It has moved continuously: nothing here is faster than this.
                EXPECT_LT(glm::distance(last, ends[0]), 110 * pace.ratio * Frame::Instance().deltaTime);
                PooledEffects::Despawn(&flown);
            }
}

TEST_F(Weapons, AShellRisesToItsApex) {
    GunBulletMoveConfig flight;  // speed 30 per second; height a fifth of the distance
    flight.ParabolaMoveParameter.RandomFlyTime = 0;
    SceneObject& shell = *PooledEffects::Spawn(kBattleFx + "Bullet/Shell", {0, 2, 0});
    BulletInfo info;
    info.TargetPosition = {0, 2, 60};
    shell.GetComponent<BulletController>()->Shoot(info, flight, nullptr);
    for (int i = 0; i < 4; ++i) Frame::Instance().Step(0.25);
    EXPECT_NEAR(shell.Position().y, 14, 0.001);
    EXPECT_NEAR(shell.Position().z, 30.05, 0.001);
}

TEST_F(Weapons, AShotWithoutBulletsOrAssetsStillEnds) {
    ShipViewController& ship = Launch("Greywake");
    for (const auto& [effect, flight, bullets] : {std::tuple{"Beam", "Beam", 1},
                                                  {"MainGun", "Shell", 0},
                                                  {"Torpedo", "Torpedo", 0},
                                                  {"MainGun", "Torpedo", 2}}) {
        AllowError("It is not a GunBulletMoveConfig ! Torpedo");
        Heard heard;
        ship.WeaponShoot(Salvo(effect, flight, bullets, heard), nullptr);
        Run(1);
        EXPECT_EQ(heard.ends, 1) << effect << " " << flight;
    }

    ExpectError("Lost.prefab");
    Data<GunAttackEffectConfig>(AttackEffectPath("MainGun")).BulletPrefabPath = kBattleFx + "Lost.prefab";
    Heard heard;
    ship.WeaponShoot(Salvo("MainGun", "Shell", 3, heard), nullptr);
    ExpectAllLanded(heard);
}

TEST_F(Weapons, ATorpedoSalvoEndsWithItsLastTorpedo) {
    ShipViewController& ship = Launch("Greywake");
    Data<TorpedoMoveConfig>(ProjectileConfigPath("Torpedo")).BulletShootInterval = 2;  // longer than the torpedo's run
    Data<AttackEffectConfigBase>(AttackEffectPath("Torpedo")).TargetShipForwardSpeed = {0, 0, 3};
    Heard heard;
    ship.WeaponShoot(Salvo("Torpedo", "Torpedo", 3, heard, {-8, 0, 0}), nullptr);
    Run(3.5f);
    EXPECT_EQ(heard.hits, (std::vector{1, 1, 0}));
    EXPECT_EQ(heard.ends, 0);
    Run(2);
    ExpectAllLanded(heard);
    const auto running = pools->GetComponentsInChildren<TorpedoController>(Inactive::Skip);
    ASSERT_EQ(running.size(), 1u);
    EXPECT_EQ(running[0]->TargetPosition, Vector3(-8, -0.5f, 12));
}

TEST_F(Weapons, OnlyGunsOnTheTargetsSideTurnAndFire) {
    using enum SideDirection;
    const auto type = AttackWeaponType::WeaponSubGun;
    ShipViewController& ship = Launch("CoralLantern");  // two twin guns on each side, and one at the stern
    EXPECT_EQ(ship.GetWeaponBulletCountToTargetSide(type, Left), 6);
    EXPECT_EQ(ship.GetWeaponGunCountToTargetSide(type, Back), 1);

    ship.AimToTargetPosition({-1000, 50, 0}, 0.5f, Left);
    Run(0.6f);
    for (const WeaponControllerBase* gun : ship.GetWeaponControllers(type))
        EXPECT_EQ(gun->Owner().Forward().x < -0.999f, gun->WeaponSide != WeaponAttackSide::RightSide);

    int turns = 0;
    for (WeaponControllerBase* gun = ship.GetFirstWeapon(type, Left); gun; ++turns) {
        EXPECT_NE(gun->WeaponSide, WeaponAttackSide::RightSide);
        Heard heard;
        gun = ship.WeaponShoot(Salvo("SubGun", "Shell", 2, heard), gun);
        Run(2);
        ExpectAllLanded(heard);
    }
    EXPECT_EQ(turns, 3);
}

TEST_F(Weapons, MuzzleFlashesAppearOnOneTurretAfterAnother) {
    const ShipWeaponConfig& weapons = Launch("CoralLantern").ShipConfig()->WeaponConfig;  // twin guns
    const std::string flash = kBattleFx + "Common/Heal";  // lasts long enough to be counted
    PooledEffects::Despawn(PooledEffects::Spawn(flash, Vector3(0)));
    SetPace({0.02f, 1});
    const MuzzleRipple ripple{flash, 0.7f, true, 0.2f};
    weapons.PlayMuzzleEffectOnly(SideDirection::Left, ripple, {});
    weapons.PlayMuzzleEffectOnly(SideDirection::Left, ripple, {AttackWeaponType::WeaponSubGun});
    Run(0.1f);
    for (const int flashes : {1, 2, 3, 4, 4, 4}) {
        EXPECT_EQ(Count("Heal"), flashes);
        Run(0.19f);
    }
}

TEST_F(Weapons, AFixedLauncherDoesNotTurn) {
    for (const bool canTurn : {false, true}) {
        auto& gun = *Make(R"(object "Lance" { LaserGunController { } })").GetComponent<LaserGunController>();
        gun.CanRotateYaw = canTurn;
        gun.AimToTarget(Make(R"(object "Target" { position = (50, 9, 0) })"), 0.2f);
        Run(0.3f);
        EXPECT_LT(glm::distance(gun.Owner().Forward(), canTurn ? kRight : kForward), 0.001f);
        gun.ResetGunRotation(0);
        EXPECT_EQ(gun.Owner().Forward(), kForward);
    }
}

TEST_F(Weapons, DisposingShipsDuringASalvoRemovesTheirShots) {
    pools->SetActive(false);
    // While tubes wait, while all torpedoes are on the way, and while bombs fall.
    for (const float seconds : {0.1f, 0.7f, 2.9f}) {
        SCOPED_TRACE(seconds);
        SceneObject& ownPools = Make(R"(object "Own" { GamePoolManager { }, SpawnPool { poolName = "All" } })");
        std::array<Heard, 5> heard;
        Heard* next = heard.data();
        for (const auto& [name, effect, flight] : {std::tuple{"Stormhold", "MainGun", "HeavyShell"},
                                                   {"Greywake", "Torpedo", "Torpedo"},
                                                   {"AmberTide", "Missile", "Rocket"},
                                                   {"SilentLedger", "Beam", "Beam"},
                                                   {"Heronwing", "Bomber", "Bomber"}})
            Launch(name).WeaponShoot(Salvo(effect, flight, 6, *next++), nullptr);
        Run(seconds);
        for (const auto& ship : std::exchange(ships, {})) ship->Dispose();
        ownPools.Destroy();
        Frame::Instance().Step(0);
        const auto hits = [&] {
            return SumOf(heard, [](const Heard& one) { return std::ranges::count(one.hits, 1); });
        };
        const auto hitsBefore = hits();
        Run(4);
        EXPECT_EQ(hits(), hitsBefore);
        for (const char* name : {"Shell", "MainGun", "Torpedo", "SmokingMissile", "Beam", "Bomber", "Bomb"})
            EXPECT_EQ(Count(name), 0) << name;
    }
}

TEST_F(Weapons, AntiAirGunsFireAndAShotDownPlaneDropsNoBombs) {
    ShipViewController &carrier = Launch("Heronwing"), &target = Launch("Ironbrook", {-55, 0, 8});
    ShipAntiAirGunConfig& guns = *target.ShipConfig()->AttachmentConfig.AntiAirGunConfig;
    for (int i = 0; i < 5000 && !guns.LongRangeAntiAirGun.BulletEmitter; ++i)
        Frame::Instance().Step(0), std::this_thread::sleep_for(std::chrono::milliseconds(1));
    const auto* tracers =
        guns.LongRangeAntiAirGun.BulletEmitter->Owner().GetComponentInChildren<ParticleSystem>(Inactive::Skip);
    Heard heard;
    WeaponShot shot = Salvo("Bomber", "Bomber", 6, heard);
    shot.bullets[2].DestroyRate = 1.1f;
    carrier.WeaponShoot(shot, nullptr);
    Run(0.3f);
    ASSERT_EQ(heard.flying.size(), 3u);
    for (AntiAirTarget* plane : heard.flying) target.NotifyPlaneAttackComing(*plane);
    Run(1.3f);
    EXPECT_GT(tracers->Count(), 0u);
    Run(2.4f);
    EXPECT_EQ(heard.hits, (std::vector{1, 1, 0, 0, 1, 1}));
    EXPECT_EQ(heard.ends, 1);
    EXPECT_TRUE(heard.flying[0]->IsAlive && !heard.flying[1]->IsAlive);
    Run(6);
    EXPECT_EQ(Count("Bomber"), 0);
    EXPECT_FALSE(guns.IsEnabled());
    EXPECT_EQ(heard.ends, 1);
}

TEST_F(Weapons, APlaneThatIsTooLateForItsFormationStillAttacks) {
    ExpectError("Total move time is too short");
    Data<AirPlaneMoveConfig>(ProjectileConfigPath("Bomber")).PlaneFlySpeed = 500;
    Heard heard;
    Launch("Heronwing").WeaponShoot(Salvo("Bomber", "Bomber", 6, heard), nullptr);
    Run(2);
    ExpectAllLanded(heard);
}

TEST_F(Weapons, ThePathOfAPlaneLeadsThroughItsControlPoints) {
    AirPlaneMoveConfig flight;
    flight.AttackDownDistanceRangeRatio = {0.1f, 0.5f};
    flight.OnLoaded();
    CatmullRomCurve curve;
    flight.GenerateFlyCurveNoAlloc(curve, *pools, {100, 0, 0}, kRight, 100, 0);
    const Vector3 points[] = {{0, 0, 0},   {0, 3, 8},   {9, 10, 10},  {30, 20, 0},
                              {50, 20, 0}, {90, 14, 0}, {138, 20, 0}, {144, 20.01f, 0}};
    ASSERT_EQ(curve.ControlPoints.size(), 8u);
    for (int i = 0; i < 8; ++i) EXPECT_LT(glm::distance(curve.ControlPoints[i], points[i]), 0.001f) << i;
    for (const auto& [share, point] :
         {std::pair{0.0f, 0}, {flight.GetStartDiveT(), 4}, {flight.GetAttackT(), 5}, {1.0f, 7}}) {
        const SegmentInfo at = flight.GetSegmentInfo(share);
        EXPECT_LT(glm::distance(curve.EvaluatePosition(at.StartPointIndex, at.CurrentCurveT), points[point]), 0.6f);
    }
}

TEST_F(Weapons, ABeamFollowsItsTargetAndHoldsUntilItIsStopped) {
    auto& beam = *PooledEffects::Spawn(kBattleFx + "Bullet/Beam", Vector3(0))->GetComponent<BeamController>();
    int ends = 0;
    const Callback<void()> onEnd = Guard(this, [&] { ++ends; });
    beam.AutoFinish = false;
    beam.StartShoot({50, 0, 0}, {0, 0, 2}, onEnd);
    Run(3);
    const LineRenderer& ray = *beam.Owner().FindChild("Ray")->GetComponent<LineRenderer>();
    EXPECT_LT(glm::distance(ray.points.at(1), Vector3(50, 0, 6)), 0.11f);
    EXPECT_EQ(ends, 0);
    beam.StopShoot();
    Run(1);
    EXPECT_EQ(ends, 1);

    beam.StartShoot(10, onEnd);
    beam.StopShoot();  // while it is charging
    Run(3);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(ray.Owner().IsActive());
    beam.LineRenderControllerList.clear();
    beam.StartShoot(10, onEnd);
    EXPECT_EQ(ends, 3);
}

TEST_F(Weapons, AShieldMutesHitSoundsUntilItDisappears) {
    const auto raise = [&](ShipViewController& ship) {
        SkillEffectCast cast;
        cast.skillCaster = ship.ShipConfig();
        cast.shipView = &ship;
        Data<SkillEffectConfigBase>(AttackEffectPath("EnergyShield")).StartPlayEffect(cast);
    };
    ShipViewController &first = Launch("SableGate"), &second = Launch("Picket", {-60, 0, 0}),
                       &bare = Launch("Picket", {60, 0, 0});
    const auto silent = [](const ShipViewController& ship) {
        return HuoQiShiHuDunEffectObjController::Covers(ship.Trans()->Position());
    };
    for (ShipViewController* ship : {&first, &second, &first}) raise(*ship);
    Run(1.1f);
    EXPECT_EQ(Count("EnergyShield"), 2);
    EXPECT_TRUE(first.HaveShieldBasedSpecialEffect());
    EXPECT_TRUE(silent(first) && silent(second) && !silent(bare));
    Hub().OnSpecialPointHit(first.Trans()->Position());
    EXPECT_EQ(Count("FX_tb100_skill_energyshield_hit"), 1);  // the other shield was not hit

    first.OnShipShieldModified(0.002f);
    EXPECT_EQ(Count("ShieldBreak"), 0);
    for (int twice = 0; twice < 2; ++twice) first.OnShipShieldModified(0);
    EXPECT_EQ(Count("ShieldBreak"), 1);
    Run(1.1f);
    EXPECT_TRUE(silent(first) && silent(second));  // the broken one has its own sound
    second.OnShipDie(false);
    Run(1.2f);
    EXPECT_FALSE(second.SpecialEffect());
    EXPECT_FALSE(silent(second));
}

TEST_F(Weapons, SkillEffectsAppearAtTheirConfiguredPlaces) {
    ShipViewController &caster = Launch("NorthernOath"), &target = Launch("Picket", {-40, 0, 0});
    SkillEffectCast cast;
    cast.weapons = caster.GetWeaponControllers(AttackWeaponType::WeaponMainGun);
    for (int slot = 0; slot < 3; ++slot)
        cast.allShipPoints.emplace_back(&Make(R"(object "Slot" { position = (-40, 0, 0) })"));
    cast.aliveTargetShipsOnSlots = {nullptr, target.ShipConfig(), nullptr};
    cast.selfGroup = caster.Trans();
    cast.targetGroup = cast.allShipPoints[0];
    const auto play = [&](const char* name) {
        Data<SkillEffectConfigBase>(AttackEffectPath(name)).StartPlayEffect(cast);
    };

    for (const char* name : {"Detonation", "Rally", "Maelstrom"}) play(name);
    EXPECT_EQ(Count("Detonation"), 1);
    EXPECT_TRUE(target.Trans()->FindChild("Detonation") && caster.Trans()->FindChild("Rally") &&
                cast.targetGroup->FindChild("Maelstrom"));
    play("StarShells");
    Run(1.6f);
    EXPECT_EQ(Count("StarShell"), 0);
    EXPECT_EQ(Count("StarBurst"), 1);
    EXPECT_EQ(Count("LightSplash"), 2);
    for (const bool onEmptySlots : {false, true}) {
        Data<SkillEffectMultiEffectOnTarget>(AttackEffectPath("Reckoning")).AttackEmptySpot = onEmptySlots;
        play("Reckoning");
        Run(1.2f);
        EXPECT_EQ(Count("Pillar"), onEmptySlots ? 3 : 1);
        EXPECT_EQ(Count("PillarHit"), 1);
        Run(2);
    }
    EXPECT_EQ(Count("Detonation") + Count("Rally") + Count("Maelstrom"), 0);
}

TEST_F(Weapons, AnimationEventsShowEffectsAndSummonsCallBack) {
    SceneObject& model = Make(R"(object "Model" {
        position = (3, 5, 0), ShipAnimationPlayer { AnimationEventListeners = [ @Effects ] }
        SummonAnimController { SummonDelayTime = 0.5 }
        object "Effects" { SkillEffectTriggerBase { EffectConfigs = [ {
            ConfigName = "Splash", EffectPrefabPath = ")" +
                              kBattleFx + R"(HitEeffect/ShellSplash.prefab"
            EffectParent = @Effects, AttachUnderParent = false, OverridePosY = true } ] } } })");
    for (const char* name : {"Unknown", "Splash"})
        model.GetComponent<ShipAnimationPlayer>()->OnClipEvent("TriggerEffectStart", name);
    ASSERT_EQ(Count("ShellSplash"), 1);
    EXPECT_EQ(SceneObject::Find("ShellSplash")->Position(), Vector3(3, 0, 0));

    std::string told;
    model.GetComponent<SummonAnimController>()->StartSummon(7, Guard(this, [&] { told += "summoned"; }),
                                                            Guard(this, [&] { told += "next, "; }));
    Run(0.6f);
    EXPECT_EQ(told, "next, summoned");
}
