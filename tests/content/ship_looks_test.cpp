// Tests ship models: clips, states, skins, fires, hit points. Saves build/test/shots/ships_looks.png.
#include "content/ship_models.h"

#include "base/log_watch.h"
#include "battle/presentation/game_pool_manager.h"
#include "battle/ships/ship_view_controller.h"

namespace {

using State = ShipStateEffectType;

struct ShipLooks : ShipModels, Tracked {
    ShipLooks() {
        SceneObject& pools = SceneObject::Create("Pools");
        pools.AddComponent<SpawnPool>().poolName = SpawnPoolType::Default;
        pools.AddComponent<GamePoolManager>();
        states.Initialize(*kit);
    }
    ~ShipLooks() override { controllers.clear(); }

    static void Pass(double seconds) {
        for (double time = 0; time < seconds; time += 0.05) Frame::Instance().Step(0.05);
    }

    // Sets up a ship like a battle.
    ShipViewController& Commission(const std::string& name, const Vector3& place = {}, const std::string& paint = "",
                                   const std::string& skin = "") {
        SceneObject& body = Place(GlobalDefine::SHIP_BODY_PREFAB_PATH + name);
        body.SetPosition(place);
        auto& ship = *controllers.emplace_back(std::make_unique<ShipViewController>(body, *kit, false));
        int loads = 0;
        ship.LoadShipWeaponsAndAttachments(1, 1, Guard(this, [&] { ++loads; }));
        ship.LoadShipAnimation(Guard(this, [&] { ++loads; }));
        for (int frame = 0; frame < 200 && loads < 2; ++frame) Pass(0.05);
        EXPECT_EQ(loads, 2);

        ShipConfig& config = *ship.ShipConfig();
        if (!skin.empty())
            config.ApplyCustomSkinMaterials(
                kit->Load<ShipCustomSkinConfigAsset>(GlobalDefine::SHIP_CUSTOMIZATION_PREFAB_PATH + skin + ".asset"));
        const auto* coat =
            paint.empty()
                ? nullptr
                : kit->Load<ShipPaintConfigAsset>(GlobalDefine::SHIP_PAINT_CONFIG_PREFIX_PATH + paint + ".asset");
        ShipMaterialMap materials;
        config.ApplyShipPaintConfig(0, coat ? &coat->PaintConfig : nullptr, &materials);
        config.InitializeShipStateMaterialControllerForBattle(materials, states.ShipMaterialConfig());
        ship.PlayAnimation(ShipAnimTypes::IDLE, 0, 0, false);
        return ship;
    }

    static MeshRenderer& Hull(const ShipViewController& ship, const std::string& level = "Near") {
        return *ship.Trans()->FindChild("ModelRoot/Model/" + level)->GetComponent<MeshRenderer>();
    }
    static std::string Coats(const ShipViewController& ship) {
        std::string names;
        for (const auto& material : Hull(ship).materials) names += material->name + " ";
        return names;
    }
    static std::string Clip(const ShipViewController& ship) {
        return ship.ShipConfig()->ShipAnimationController->Player->CurrentState()->Name();
    }
    static int Burning(const ShipViewController& ship, const std::string& system = "Flames") {
        return std::ranges::count_if(ship.Trans()->GetComponentsInChildren<ParticleSystem>(Inactive::Skip),
                                     [&](auto* each) { return each->emission && each->Owner().Name() == system; });
    }

    ShipStateMaterialConfigManager states;
    std::vector<std::unique_ptr<ShipViewController>> controllers;
};

}  // namespace

TEST_F(ShipLooks, EveryShipSizeHasEveryAnimation) {
    for (const char* name : {"Greywake", "Ironbrook", "SableGate", "Stormhold", "HollowReef"}) {
        const auto& ship = Commission(name);
        for (int type = 0; type <= static_cast<int>(ShipAnimTypes::DIE_MOVE); ++type)
            for (int variant = 0; variant < 3; ++variant)
                EXPECT_TRUE(ship.HasAnim(ShipAnimationTypes::GetAnimTypeName(ShipAnimTypes(type), variant))) << name;
    }
}

TEST_F(ShipLooks, OnlyTheHollowReefAndItsPicketHaveAnAppearClip) {
    for (const char* name : {"HollowReef", "Picket"}) EXPECT_TRUE(Commission(name).HasAnim("appear")) << name;
    for (const char* name : {"Greywake", "SableGate", "Stormhold"})
        EXPECT_FALSE(Commission(name).HasAnim("appear")) << name;
}

TEST_F(ShipLooks, AShipIdlesAgainAfterHitsAndStaysSunkAfterItsDeath) {
    auto& ship = Commission("Greywake");
    ship.PlayAnimation(ShipAnimTypes::BIG_ATTACK_LEFT, 0, 0, true);
    EXPECT_EQ(Clip(ship), "BigAttackLeft0");
    for (int hit = 0; hit < 2; ++hit) {
        Pass(0.2);
        ship.PlayAnimation(ShipAnimTypes::HIT_LEFT, 0, 0, true);
    }
    Pass(1.5);
    EXPECT_EQ(Clip(ship), "Idle0");

    auto& boss = Commission("HollowReef");
    ship.PlayAnimation(ShipAnimTypes::HIT_LEFT, 0, 0, true);
    for (auto* each : {&ship, &boss}) each->OnShipDie(false);
    Pass(7);
    EXPECT_LT(Hull(ship).WorldBounds().most.y, 0);
    EXPECT_LT(Hull(boss).WorldBounds().most.y, 0);
    EXPECT_EQ(Clip(boss), "Idle0");  // its avatar has sunk it

    int ends = 0;
    const auto count = Guard(this, [&] { ++ends; });
    ship.PlaySkillAnimation("Somersault", 0, false, count);
    SceneObject::Create("Bare").AddComponent<WeaponAnimationPlayer>().Play("attack_start", 0, 0, false, count);
    EXPECT_EQ(ends, 2);
}

TEST_F(ShipLooks, AStateMaterialFadesInOnItsOwnShipOnly) {
    auto &ship = Commission("Greywake"), &other = Commission("Greywake");
    auto& own = *ship.ShipConfig()->MaterialController();
    const int fade = ShaderPropertyId("_Fade");
    EXPECT_NE(Hull(ship).materials[0], Hull(other).materials[0]);
    EXPECT_EQ(Hull(ship).materials[0],
              ship.ShipConfig()->AttachmentConfig.MiscConfig->GetShipMaterialCollectors()[0].BasicSharedMatInstant());

    own.AddState(State::InvisibleShip, true, 2);
    Pass(1);
    EXPECT_EQ(Coats(ship), "Ship InvisibleShip ");
    Pass(1.2);
    EXPECT_EQ(Coats(ship), "InvisibleShip ");
    other.ShipConfig()->MaterialController()->AddState(State::InvisibleShip, true, 2);
    EXPECT_EQ(Hull(ship).materials[0]->GetFloat(fade), 1);
    EXPECT_EQ(Hull(other).materials[1]->GetFloat(fade), 0);

    own.AddState(State::AcidShip, true, 2);
    Pass(2.2);
    EXPECT_EQ(Coats(ship), "Ship AcidShip ");
    own.RemoveAllState(2);
    Pass(2.2);
    EXPECT_EQ(Coats(ship), "Ship ");

    // An interrupted fade does not remove the next one's material.
    own.AddState(State::SelectShipHighlight, false, 0);
    own.RemoveState(State::SelectShipHighlight, false, 0);
    own.AddState(State::SelectShipHighlight, false, 0);
    Pass(0.2);
    EXPECT_EQ(Coats(ship), "Ship SelectShipHighlight ");
}

TEST_F(ShipLooks, FireEffectsFollowTheirCountAndTheWakeTheSpeed) {
    auto& ship = Commission("Stormhold");
    ShipEffectConfig& effects = ship.ShipConfig()->EffectConfig;
    effects.AddShipOnFireEffect();
    effects.RemoveShipOnFireEffect();  // before it has loaded
    Pass(0.5);
    EXPECT_EQ(Burning(ship), 0);
    for (int i = 0; i < 4; ++i) effects.AddShipOnFireEffect();
    effects.AddShipFloodingEffect();
    Pass(0.5);
    EXPECT_EQ(Burning(ship), 3);
    EXPECT_EQ(Burning(ship, "Spray"), 1);
    effects.RemoveShipOnFireEffect();
    EXPECT_EQ(Burning(ship), 2);

    const auto& wake = *ship.Trans()->FindChild("ModelRoot/Wake/Wake")->GetComponent<ParticleSystem>();
    ship.OnShipMoveSpeedChanged(0.5f);
    EXPECT_EQ(wake.rate, 20);
    ship.OnShipMoveSpeedChanged(150);
    EXPECT_EQ(wake.rate, 40);
    ship.OnShipDie(true);
    EXPECT_FALSE(wake.emission);
    ship.OnShipRevive();
    Pass(2.5);
    EXPECT_TRUE(wake.emission);
    EXPECT_FALSE(ship.Trans()->FindChild("ModelRoot/Model/ShipFire"));
}

TEST_F(ShipLooks, ShotsLandOnTheSideThatFacesTheShooter) {
    auto &shooter = Commission("Greywake"), &target = Commission("Stormhold", {40, 0, 0});
    EXPECT_EQ(shooter.GetTargetShipOnMySideDirection(target), SideDirection::Right);
    const auto torpedo = [&] { return shooter.GetRandomHitPoint(target, AttackWeaponType::WeaponTorpedo); };
    EXPECT_NEAR(torpedo().x, 38.4, 0.5);
    EXPECT_FLOAT_EQ(shooter.GetRandomHitPoint(target, AttackWeaponType::WeaponMainGun).x, 40);
    EXPECT_NEAR(shooter.GetRandomSpecialHitPoint(target, AttackWeaponType::WeaponTorpedoPlane2).x, 40, 2);
    target.InitializeShipScale(2);
    EXPECT_NEAR(torpedo().x, 36.8, 1);

    target.Trans()->SetPosition({0.5f, 0, 40});
    EXPECT_EQ(shooter.GetTargetShipOnMySideDirection(target), SideDirection::Front);
    AllowError("no back side hit points");
    EXPECT_EQ(torpedo(), target.Trans()->Position());
    AllowError("Top not set hit points");
    target.ShipConfig()->specialTopPointsRoot = nullptr;
    EXPECT_EQ(shooter.GetRandomSpecialHitPoint(target, AttackWeaponType::WeaponMainGun), Vector3(0));
}

TEST_F(ShipLooks, LevelOfDetailDependsOnTheDistance) {
    SceneObject& eye = SceneObject::Create("Camera");
    eye.tag = "MainCamera";
    eye.AddComponent<Camera>();
    auto& ship = Commission("Stormhold");
    const auto& boats =
        *ship.Trans()->FindChild("ModelRoot/Model/Attachments/Stormhold_Misc/Near")->GetComponent<Renderer>();
    for (const auto& [distance, fixed, isNear] : {std::tuple(49.9f, -1, true), {50, -1, false}, {500, 0, true}}) {
        eye.SetPosition({distance, 0, 0});
        ship.ShipConfig()->LodController()->FixedLodIndex = fixed;
        Pass(0.05);
        EXPECT_EQ(Hull(ship).IsEnabled(), isNear) << distance;
        EXPECT_EQ(boats.IsEnabled(), isNear) << distance;
        EXPECT_NE(Hull(ship, "Far").IsEnabled(), isNear) << distance;
    }
}

TEST_F(ShipLooks, PaintsSkinsFlagsAndStatesSideBySide) {
    Camera& camera = MakeSeaAndCamera();
    const auto berth = [&] { return Vector3(controllers.size() % 4 * 19.0f - 29, 0, controllers.size() / 4 * 15.0f); };
    for (const char* paint : {"01", "02", "03"}) Commission("Ironbrook", berth(), paint);
    Commission("Frostlance", berth(), "", "Skin1");
    Commission("AmberTide", berth(), "", "Skin2");
    for (int state = 1; state <= static_cast<int>(State::FragmentShip); ++state)
        Commission("Ironbrook", berth())
            .ShipConfig()
            ->MaterialController()
            ->AddState(State(state), state > 1 && state < 6, 0);
    ShipEffectConfig& damage = Commission("Ironbrook", berth()).ShipConfig()->EffectConfig;
    damage.OnShipFireEffects.UpdateOnShipEffectByStateCount(3);
    damage.OnShipFloodingEffects.UpdateOnShipEffectByStateCount(2);
    for (int flag = 1; flag <= 5; ++flag)
        controllers[flag - 1]->LoadCustomizationFlag(0, fmt::format("Flag{}", flag), {});
    for (const auto& ship : controllers) {
        ship->Trans()->SetEulerAngles({0, 250, 0});
        ship->ShipConfig()->LodController()->FixedLodIndex = 0;
    }
    Pass(2);
    EXPECT_EQ(Coats(*controllers[3]), "Skin1 ");
    EXPECT_TRUE(Hull(*controllers[0]).materials[0]->keywords.contains("_PAINT_ON"));
    EXPECT_FALSE(Hull(*controllers.back()).materials[0]->keywords.contains("_PAINT_ON"));
    SaveView(*GraphicsDevice::WithoutDisplay(1920, 1080), camera, {0, 52, -80}, {0, 1, 13}, "ships_looks");
}
