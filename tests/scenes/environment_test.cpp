// Tests sky, sea, weather and baked light: separately in small scenes, and together in a battle.
#include "battle/battle.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/campaign_level_raw.h"
#include "engine/asset_types.h"
#include "engine/draw/frame_timing.h"
#include "engine/draw/graphics_card.h"
#include "engine/render/scene_renderer.h"
#include "engine/screen.h"
#include "engine/text_scene.h"
#include "framework/quality/quality_setting_interface.h"
#include "framework/scene/lod_controller.h"
#include "framework/scene/rendering_config.h"
#include "game_fixture.h"
#include "scenes/environment/dynamic_resolution.h"
#include "scenes/environment/ocean_water_manager.h"
#include "scenes/environment/scene_env_controller.h"
#include "scenes/environment/sky_box_controller.h"
#include "scenes/environment/weather_effects.h"
#include "scenes/level_lightmap_data.h"
#include "scenes/scenery/trees_generator.h"

namespace {

struct EnvironmentTest : TextScene {
    static constexpr int kSize = 96;

    EnvironmentTest() {
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Screen::Instance().width = Screen::Instance().height = kSize;
        RenderSettings::Instance().quality = {.samples = 1, .castShadows = false};
        source->files = {{"Box.mesh", R"(Mesh "Box" { unwrapped = true, box { size = (6, 6, 6) } })"},
                         {"Red.mat", R"(Material { shader = "Unlit", _BaseColor = (1, 0, 0) })"},
                         {"Baked.mat", R"(Material { keywords = [ "_LIGHTMAP_ON" ] })"},
                         {"Lamp.tint", "\xff"},
                         {"Shade.tint", "\x01"}};
        // A .tint file is a single byte that becomes the red of a 1 by 1 image: Lamp.tint is (255,
        // 0, 0), Shade.tint is (1, 0, 0), nearly black. Tests can tell by the color which of them
        // is in use.
        Assets::Instance().AddLoader(".tint", [](const std::string& bytes, const std::string&) {
            return std::make_shared<Image>(1, 1, Pixel(static_cast<uint8_t>(bytes[0]), 0, 0, 255));
        });
    }

    // Draws the whole scene anew and reads one pixel; y counts from the top. Device and renderer
    // are made at the first call and then kept, so tests that never draw need none. No time passes
    // here: what components do per frame needs a Step before.
    Pixel DrawnAt(int x, int y) {
        if (!device) device = GraphicsDevice::WithoutDisplay(kSize, kSize);
        if (!renderer) renderer = std::make_unique<SceneRenderer>(*device);
        device->BeginFrame();
        renderer->Draw();
        device->EndFrame();
        return device->ReadFrame()->At(x, y);
    }

    // The eye is 3 above the sea and 17 from the near face of Box.mesh at the origin. The box
    // meets the water at row 63, 15 below the middle row 48, so at that distance 3 units take 15
    // rows, about 5 pixels each.
    SceneObject& MakeCamera() {
        return Make(
            R"(object "Camera" { position = (0, 3, -20), tag = "MainCamera", Camera { postProcessing = true } })");
    }
    SceneObject& MakeSea() {
        return Make(R"(object "Sea" { from = "Assets/InnerResources/Prefab/Environment/Sea.prefab" })");
    }

    static void AllowReflections(bool isAllowed) {
        const auto tier = std::make_shared<QualitySettingConfig>();
        tier->EffectQualityConfig->EnableReflection = isAllowed;
        QualitySettingInterface::SetCurrentQualityConfig(tier);
        QualitySettingInterface::OnQualityChanged(QualityTypeEnum::Low);
    }

    // Declared before the renderer, which is built on it: members are destroyed in reverse order,
    // so the renderer goes first.
    std::unique_ptr<GraphicsDevice> device;
    std::unique_ptr<SceneRenderer> renderer;
};

TEST_F(EnvironmentTest, WeatherOverridesOnlyItsMarkedSettings) {
    source->files["Day.asset"] = R"(SkyEnvConfigAsset { EnvConfig = {
        SkyBoxMaterial = { SkyBoxTexture = "Lamp.tint" }, SceneEnvironment = { FogEnd = 900 }
        LightConfig = { LightColor = (1, 0, 0), LightIntensity = 2 } } })";
    source->files["Clear.asset"] =
        "SkyEnvConfigAsset { EnvConfig = { SceneEnvironment = { OverrideFogSetting = false } } }";
    // The blue LightColor has no override mark and must be ignored, while LightIntensity has one
    // and replaces 2 with 0.5. FogEnabled takes effect without a mark written here, unlike the
    // light settings.
    source->files["Rain.asset"] = R"(SkyEnvConfigAsset { EnvConfig = {
        SkyBoxMaterial = { SkyBoxTexture = "Shade.tint" }, SceneEnvironment = { FogEnabled = false }
        LightConfig = { LightColor = (0, 0, 1), OverrideLightIntensity = true, LightIntensity = 0.5 } } })";
    const auto list =
        Load<SkyEnvConfigList>("List.asset", R"(SkyEnvConfigList { DayTimeConfigs = [ { DefaultConfig = "Day.asset" } ]
        WeatherConfigs = [ { DefaultConfig = "Clear.asset" }, { DefaultConfig = "Rain.asset" } ] })");
    SkyEnvConfigWrapper looks(list.get());
    EXPECT_EQ(looks.CurrentConfig(), nullptr);
    // Neither index exists in the list, yet a look must come out, with the values of Day.asset.
    // The same goes for time 15 below, as there is one entry.
    looks.UpdateCurrentEnvConfig(-1, -1);
    // This reference is read after the second update, so the wrapper must keep the earlier look
    // and not overwrite it.
    const SkyEnvConfig& clear = *looks.CurrentConfig();
    looks.UpdateCurrentEnvConfig(15, 1);
    const SkyEnvConfig& rain = *looks.CurrentConfig();

    EXPECT_EQ(clear.LightConfig.LightIntensity, 2);
    EXPECT_EQ(clear.SceneEnvironment.FogEnd, 900);
    EXPECT_EQ(clear.SkyBoxMaterial.SkyBoxTexture->name, "Lamp");
    EXPECT_EQ(rain.LightConfig.LightIntensity, 0.5f);
    EXPECT_EQ(rain.LightConfig.LightColor, (Color{1, 0, 0, 1}));
    EXPECT_FALSE(rain.SceneEnvironment.FogEnabled);
    EXPECT_EQ(rain.SkyBoxMaterial.SkyBoxTexture->name, "Shade");
}

TEST_F(EnvironmentTest, WeatherEffectsFadeOutUnlessTheyRestart) {
    SceneObject& rain = Make(R"(object "Rain" { WeatherEffectBase { }
        object "Drops" { ParticleSystem { startLifetime = 2 } } object "Mist" { ParticleSystem { startLifetime = 5 } } })");
    auto& effect = *rain.GetComponent<WeatherEffectBase>();
    const auto& drops = *rain.Child(0).GetComponent<ParticleSystem>();
    effect.FadeOut();
    Step(0.1, 10);
    // A restart after 1 second must cancel the pending switch-off: the 6 seconds that follow are
    // longer than the 5 that the mist lives.
    effect.FadeIn();
    Step(0.1, 60);
    EXPECT_TRUE(rain.IsActive());
    EXPECT_GT(drops.Count(), 0u);

    effect.FadeOut();
    // After 4.8 seconds the drops, which live 2, are gone, but mist may still be in the air, so
    // the object stays active. The 4 steps below make it 5.2 seconds, past the longest lifetime.
    Step(0.1, 48);
    EXPECT_TRUE(rain.IsActive());
    EXPECT_EQ(drops.Count(), 0u);
    Step(0.1, 4);
    EXPECT_FALSE(rain.IsActive());
}

TEST_F(EnvironmentTest, TheSeaFollowsTheCameraInWholeWaves) {
    SceneObject& camera = MakeCamera();
    const SceneObject& plane = MakeSea().Child(0);
    for (const auto& [x, expected] : {std::pair(20.0f, 12.566371f), {-20.0f, -12.566371f}, {5.0f, 0.0f}}) {
        camera.SetPosition({x, 30, 26});
        Step(0.1);
        // The sea moves in steps of 4 pi, about 12.566, cut toward zero: 20 / 12.566 = 1.59 gives
        // 1 step, -20 gives -1 and 5 gives 0. For z, 26 / 12.566 = 2.07 gives 2 steps, 25.13. The
        // camera's height has no influence.
        EXPECT_AT(plane.Position(), expected, 0, 25.132742f);
    }
}

// The box is visible above row 63, its reflection below.
TEST_F(EnvironmentTest, TheSeaReflectsObjectsIfTheQualityLevelAllowsIt) {
    SceneObject& camera = MakeCamera();
    SceneObject& sea = MakeSea();
    SceneObject& box = Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] } })");
    const auto isMirrored = [&] {
        Step(0.01);
        // Row 72 is 24 below the middle, so the view ray falls 3 / 17 * 24 / 15 = 0.28 per unit
        // and meets the water 10.6 away. Mirrored, it climbs 1.8 over the remaining 6.4 units and
        // hits the box below its top at 3.
        const Pixel water = DrawnAt(48, 72);
        return water.r > water.g + 20;
    };
    EXPECT_TRUE(isMirrored());
    EXPECT_TRUE(RenderSettings::Instance().fog);
    AllowReflections(false);
    EXPECT_FALSE(isMirrored());
    AllowReflections(true);
    EXPECT_TRUE(isMirrored());

    // The sea is switched off and on, and its camera gives way to a new one with the same tag. The
    // reflection has to work for the new one.
    sea.SetActive(false);
    sea.SetActive(true);
    camera.SetActive(false);
    MakeCamera();
    auto& mirror = *sea.GetComponent<PlanarReflectionController>();
    mirror.m_settings.EnableReflectionBlur = true;
    EXPECT_TRUE(isMirrored()) << "blurred, for another camera, after a battle";
    box.layer = 10;
    EXPECT_FALSE(isMirrored());
    // Back to a layer that is reflected; otherwise the last check would pass even if
    // ReflectionPower had no effect.
    box.layer = 0;
    sea.GetComponent<OceanWaterManager>()->ReflectionPower = 0.1f;
    sea.GetComponent<OceanWaterManager>()->OnReflectionFresnelChanged();
    EXPECT_FALSE(isMirrored());
}

TEST_F(EnvironmentTest, ASimpleGraphicsCardCanDrawTheHighestQuality) {
    MakeCamera();
    MakeSea();
    Make(R"(object "Box" { MeshRenderer { mesh = "Box.mesh", materials = [ "Red.mat" ] }, EffectVolume { } })");
    RenderSettings::Instance().quality = {.samples = 8, .hdr = true};
    const Pixel sky = DrawnAt(48, 10), water = DrawnAt(10, 80);
    GraphicsCard::Instance().mostFloatSamples = 0;
    GraphicsCard::Instance().mostSamples = 1;
    EXPECT_NEAR(DrawnAt(48, 10).b, sky.b, 20);
    EXPECT_NEAR(DrawnAt(10, 80).b, water.b, 20);
    // Without this check and the next, pictures that are black before and after would pass the
    // comparisons.
    EXPECT_GT(DrawnAt(48, 48).r, 200);
    EXPECT_GT(sky.b, 150);
}

TEST_F(EnvironmentTest, BakedLightFollowsTheLightingScenario) {
    MakeCamera();
    // Scenario 0 leaves the rock on the dark map 0 and has black probes; scenario 1 moves it to
    // map 1, the red one. The empty entry in rendererInfos names no renderer and must do no harm.
    const char* level =
        R"(object "Level" { BattleLevelLightmapData { lightingScenariosCount = 2, lightingScenariosData = [
            { lightmaps = [ "Shade.tint" ], lightProbes = [ { coefficients = [ 0 ] } ] }
            { lightmaps = [ "Shade.tint", "Lamp.tint" ], rendererInfos = [ { }, { renderer = @Rock, lightmapIndex = 1 } ] } ] }
        object "Rock" { MeshRenderer { mesh = "Box.mesh", materials = [ "Baked.mat" ] }, Lightmapped { index = 0 } } })";
    Make(R"(object "Ship" { position = (8, 0, 0), MeshRenderer { mesh = "Box.mesh" } })");
    const Ref<SceneObject> first = &Make(level);
    // Taken before the first Step, while the probes of the level don't darken the ship yet.
    const int ship = DrawnAt(85, 48).g;
    Step(0.1, 2);
    EXPECT_LT(DrawnAt(48, 48).r, 30);
    EXPECT_LT(DrawnAt(85, 48).g, ship - 60);

    BattleLevelLightmapData::OnBattleLevelLightmapLoadedListener =
        Unguarded([] { BattleLevelLightmapData::sInstance->defaultLightingScenarioIndex = 1; });
    SceneObject& second = Make(level);
    // Making the second level destroys the first, and its black probes go with it: even before a
    // Step the ship is as bright as at the start.
    EXPECT_FALSE(first);
    EXPECT_EQ(DrawnAt(85, 48).g, ship);
    for (int time = 0; time < 2; ++time) {
        Step(0.1, 2);
        EXPECT_GT(DrawnAt(48, 48).r, 220);
        EXPECT_LT(DrawnAt(48, 48).g, 30);
        second.SetActive(false);
        second.SetActive(true);
    }
}

TEST_F(EnvironmentTest, ALightmapConfigAppliesAgainAfterALaterOneIsRemoved) {
    MakeCamera();
    SceneObject& port =
        Make(R"(object "Port" { object "Rock" { MeshRenderer { mesh = "Box.mesh", materials = [ "Baked.mat" ] } }
        LightmapConfig { Setting = { LightmapsColor = [ "Lamp.tint" ], RendererInfos = [ { renderer = @Rock, LightmapIndex = 0 } ] } } })");
    port.GetComponent<LightmapConfig>()->StoreCurrentConfig();
    // A later config replaces the earlier one even if it has no lightmaps: the rock loses its red
    // map, and green light shows again.
    SceneObject& hall = Make(R"(object "Hall" { LightmapConfig { } })");
    EXPECT_GT(DrawnAt(48, 48).g, 100);
    hall.DestroyNow();
    EXPECT_LT(DrawnAt(48, 48).g, 30);
    EXPECT_EQ(port.GetComponent<LightmapConfig>()->Setting.RendererInfos.size(), 1u);
}

TEST_F(EnvironmentTest, DynamicResolutionFallsAtOnceAndRisesSlowly) {
    GraphicsCard::Instance().hasTimer = true;
    SceneObject& object = Make(R"(object "Scaler" { DynamicResolution { } })");
    DynamicResolution::SetTargetFramerate(50);  // 20 ms
    Step(0.01);
    // The steps build on each other, so their order matters. With f from 0 to 1, the scale is 0.2
    // + 0.8 * f. 24 ms is 20 % over the target, so f falls from 1 to 0.8, scale 0.84. The rise
    // from 10 to 16 ms is 6 ms, more than the 4 ms left, and costs 6 / 20: f goes from 0.835 to
    // 0.535, scale 0.628. At 60 ms f stops at 0, scale 0.2.
    const struct {
        double gpu;
        int frames;
        float scale;
    } steps[] = {
        {24, 1, 0.84f},     // 20 % too slow
        {19, 400, 0.84f},   // not enough headroom
        {10, 117, 0.868f},  // two drops add 10 each, then 3 per frame; then the largest step
        {16, 1, 0.628f},    // the increase exceeds the headroom
        {18, 121, 0.635f},  // smallest step; the frame with the increase doesn't count
        {60, 1, 0.2f},
    };
    for (const auto& step : steps) {
        FrameTiming::Instance().latest = {step.gpu, 1};
        Step(0.01, step.frames);
        EXPECT_NEAR(RenderSettings::Instance().bufferScale.y, step.scale, 1e-4) << step.gpu;
    }
    // The resolution is rounded up: 96 * 0.2 = 19.2 gives 20.
    EXPECT_EQ(object.GetComponent<DynamicResolution>()->Readout(),
              "Enabled: True\nResolution: 20 x 20\nScaleFactor: 0.200\nGPU: 60.000 CPU: 1.000");
    object.DestroyNow();
    EXPECT_EQ(RenderSettings::Instance().bufferScale, Vector2(1));

    // Without a timer the scale must stay 1, even if scaling is enabled by hand and a frame took
    // 60 ms.
    GraphicsCard::Instance().hasTimer = false;
    Make(R"(object "Scaler" { DynamicResolution { } })");
    Step(0.01);
    DynamicResolution::Enable();
    FrameTiming::Instance().latest = {60, 1};
    Step(0.01, 3);
    EXPECT_EQ(RenderSettings::Instance().bufferScale, Vector2(1));
}

// Moves the camera late in the frame. A LodController has to run after this order, or it would
// judge by the position before the cut and change one frame too late.
struct CuttingCamera : Component {
    static constexpr int kOrder = LateOrder::kCameraRig;
    void LateUpdate() override { Owner().SetPosition({0, 0, -500}); }
};

TEST_F(EnvironmentTest, LevelOfDetailChangesInTheFrameOfACutOrZoom) {
    source->files["Resources/LodSettings.asset"] = "LodSettings { Lod1CameraDistance = 50 }";
    SceneObject& camera = MakeCamera();
    const auto& model = *Make(R"(object "Ship" { LodController { } })").GetComponent<LodController>();
    Step(0.01);
    EXPECT_EQ(model.CurrentLodIndex, 0);
    camera.AddComponent<CuttingCamera>();
    Step(0.01);
    EXPECT_EQ(model.CurrentLodIndex, 1);
    // A narrow view magnifies the ship, so distance alone doesn't decide: still 500 away, it needs
    // level 0 again.
    camera.GetComponent<Camera>()->fieldOfView = 2;
    Step(0.01);
    EXPECT_EQ(model.CurrentLodIndex, 0);
}

// --- In a battle

struct EnvironmentInBattleTest : ClientTest {
    EnvironmentInBattleTest() {
        Do("player admiral \n scene Port \n let level 1101 be fought at time 3 in weather 2 \n start level 1101 \n"
           "wait for the player's turn");
    }

    static SceneEnvController& Environment() { return Need(SceneEnvController::Instance(), "environment"); }
    static const Material& MaterialOf(const char* name) {
        return *SceneObject::Find(name)->GetComponent<MeshRenderer>()->SharedMaterial();
    }
    static std::vector<float> PiecesShown() {
        std::vector<float> places;
        for (const auto& piece : Environment().EnvRoot->Children())
            if (piece->IsActive()) places.push_back(piece->Position().x);
        std::ranges::sort(places);
        return places;
    }

    RenderSettings& look = RenderSettings::Instance();
};

TEST_F(EnvironmentInBattleTest, TheLookFadesWithTheWeatherAndEndsWithTheBattle) {
    const Ref<SceneObject> rain = SceneObject::Find("Rain");
    ASSERT_TRUE(rain && rain->IsActive());
    EXPECT_EQ(look.fogEnd, 800);
    EXPECT_EQ(Lightmaps::Instance().All().at(0).color->name, "Night");
    EXPECT_EQ(MaterialOf("Ridge34").GetFloat(ShaderPropertyId("_HasFakeFog")), 1);
    for (const auto& piece : Environment().EnvRoot->Children()) {
        const TreesGenerator& wood = *piece->GetComponentsInChildren<TreesGenerator>(Inactive::Include).at(0);
        EXPECT_EQ(wood.DrawMeshInfoData->Trees.at(0).IntanceMaterial->GetFloat(ShaderPropertyId("_HasFakeFog")), 1);
    }

    Battle().WeatherController().ChangeCurrentWeather(1);
    Step(0.3);
    EXPECT_TRUE(look.fogEnd > 810 && look.fogEnd < 1090) << look.fogEnd;
    EXPECT_TRUE(MaterialOf("Dome").keywords.contains("DEPUTY"));
    Step(1);
    EXPECT_EQ(look.fogEnd, 1100);
    EXPECT_EQ(MaterialOf("Dome").GetTexture(ShaderPropertyId("_MainTex"))->name, "Fair");
    EXPECT_FALSE(rain->IsActive());

    for (const int weather : {4, 2})
        Battle().WeatherController().ChangeCurrentWeather(weather);  // switches back before snow is loaded
    Step(2);
    EXPECT_TRUE(rain->IsActive());
    EXPECT_FALSE(SceneObject::Find("Snow")->IsActive());

    const Vector3 moon = Light::Main()->Owner().Forward();
    Environment().ResetSceneLightRotation();  // no effect without a previous rotation
    // Half a turn about the vertical axis flips x and z and keeps y.
    Environment().RotateSceneLight(180);
    EXPECT_AT(Light::Main()->Owner().Forward(), moon * Vector3(-1, 1, -1));
    Environment().ResetSceneLightRotation();
    EXPECT_AT(Light::Main()->Owner().Forward(), moon);

    // Spoiled by hand, so that 800 below proves that the boss scene sets the look again.
    look.fogEnd = 0;
    Stage().ChangeToBossScene("Caldera", {});
    Step(2);
    EXPECT_TRUE(SceneObject::Find("Volcano27"));
    EXPECT_EQ(look.fogEnd, 800);
    EXPECT_EQ(Lightmaps::Instance().All().at(0).color->name, "Night");

    Do("leave the battle \n scene Port");
    EXPECT_EQ(look.ambientMode, AmbientMode::Trilight);
    EXPECT_FALSE(rain);
    EXPECT_FALSE(SceneObject::Find("DynamicResolution"));
}

TEST_F(EnvironmentInBattleTest, IslandsArePlacedAroundTheCamera) {
    EXPECT_EQ(PiecesShown(), (std::vector<float>{-1800, 0}));
    const auto lookFrom = [](float x) {
        Camera::Main()->Owner().SetPosition({x, 500, 0});
        Environment().Update();
        return PiecesShown();
    };
    EXPECT_EQ(lookFrom(-900).size(), 2u);
    // The pieces lie 1800 apart. The one at 1800 appears when the camera is nearer than about 950:
    // at 849 it is still 951 away, at 851 only 949.
    EXPECT_EQ(lookFrom(849).size(), 2u);
    EXPECT_EQ(lookFrom(851), (std::vector<float>{-1800, 0, 1800}));
    // After a jump over several pieces, six updates must be enough to catch up: three neighbors
    // remain around 8100, and those near the start are gone.
    for (int step = 0; step < 6; ++step) lookFrom(8100);
    EXPECT_EQ(PiecesShown(), (std::vector<float>{5400, 7200, 9000}));
    Environment().Reset();
    EXPECT_EQ(PiecesShown(), std::vector<float>{-1800});

    Stage().ToggleOriginalScene(false);
    EXPECT_TRUE(PiecesShown().empty());
    EXPECT_FALSE(SceneObject::Find("Dome")->IsActive());
}

}  // namespace
