
/*
 * Checks scene components by building objects from short prefab texts and running them through the
 * scene loop. The fixture serves the texts from memory and Make turns each one into a live object.
 * The tests then load scenes, destroy objects, turn the device or send signals, and look at the
 * effect on the objects or on shared settings such as RenderSettings and Screen. Those settings
 * are singletons, which the fixture destroys after each test.
 */
#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_loop.h"
#include "engine/scene/scenes.h"
#include "engine/screen.h"
#include "engine/test_folder.h"
#include "engine/text_source.h"
#include "framework/scene/lod_levels_collector.h"
#include "framework/scene/lod_settings.h"
#include "framework/scene/rendering_config.h"
#include "framework/scene/timeline_signals.h"

namespace {

// Adds up the parameters, so the sum shows both which signals arrived and how often.
struct Gun : SignalReceiverWithInt::Listener {
    void OnSignal(const SignalEmitterWithInt& signal) override { shots += signal.parameter; }
    int shots = 0;
};

class FrameworkComponents : public testing::Test {
protected:
    // The types have to be known before a text that names them is loaded, hence they are
    // registered first.
    FrameworkComponents() {
        AddAssetTypes();
        TextTypes::Instance().AddComponent<Gun>("Gun");
        Assets::Instance().Open(source);
    }
    ~FrameworkComponents() override { DestroySingletons(); }

    // Each call stores its text under the same file name, and the member keeps the loaded prefab
    // alive. Reset prefab before calling Make with another text, so that the new text is loaded
    // instead of the prefab still held.
    SceneObject& Make(const std::string& text) {
        source->files["a.prefab"] = text;
        prefab = Assets::Instance().Load<Prefab>("a.prefab");
        return SceneObject::Instantiate(*prefab->root);
    }

    std::shared_ptr<TextSource> source = std::make_shared<TextSource>();
    std::shared_ptr<Prefab> prefab;
};

TEST_F(FrameworkComponents, ObjectsAreActiveOnlyInTheirScenes) {
    for (const char* name : {"Port", "BATTLEFIELD", "port", "Login"}) source->files[std::string(name) + ".scene"] = "";
    SceneObject& holder = Make(R"(object "Holder" {
        object "Sea" { } object "Sky" { }
        SceneGameObjectActive { Scenes = [ "Port" ], ScenePrefixs = [ "battle" ], Go = @Sea }
        SceneGameObjectDisable { Scenes = [ "Port" ], ScenePrefixs = [ "battle" ], Go = @Sky }
    })");
    // Loading a scene in Single mode would otherwise destroy the holder along with the previous
    // scene.
    holder.KeepOnLoad();
    const auto load = [](const std::string& scene) {
        Scenes::Instance().LoadAsync(scene + ".scene", LoadSceneMode::Single);
        // The load is asynchronous and needs some frames to finish before the objects are checked.
        for (int i = 0; i < 3; ++i) SceneLoop::Instance().Update();
    };
    SceneLoop::Instance().Update();
    // Scenes are compared exactly, so "port" doesn't match "Port". Prefixes ignore case, so
    // "battle" matches "BATTLEFIELD".
    for (const auto& [scene, isListed] :
         {std::pair("Port", true), {"Login", false}, {"BATTLEFIELD", true}, {"port", false}}) {
        load(scene);
        EXPECT_EQ(holder.Child(0).IsActive(), isListed) << scene;
        EXPECT_EQ(holder.Child(1).IsActive(), !isListed) << scene;
    }
}

TEST_F(FrameworkComponents, TheLatestRenderingConfigApplies) {
    const auto config = [&](const std::string& name, float fogEnd) -> SceneObject& {
        return Make("object \"" + name + "\" { RenderingConfig { Setting = { UseFog = true, LinearFogEndDistance = " +
                    std::to_string(fogEnd) + " } } }");
    };
    SceneObject& lobby = config("Lobby", 100);
    source->files.clear();
    prefab = nullptr;
    SceneObject& battle = config("Battle", 50);
    prefab = nullptr;
    SceneObject& gacha = config("Gacha", 20);
    EXPECT_EQ(RenderSettings::Instance().fogEnd, 20);
    // Battle's 50 must not come into effect, neither now nor when Gacha goes.
    battle.DestroyNow();  // not the one in effect
    EXPECT_EQ(RenderSettings::Instance().fogEnd, 20);
    RenderSettings::Instance().fogStart = 7;
    // Copies the live render settings back into the component, here the fogStart of 7 that was set
    // directly.
    gacha.GetComponent<RenderingConfig>()->StoreCurrentConfig();
    EXPECT_EQ(gacha.GetComponent<RenderingConfig>()->Setting.LinearFogStartDistance, 7);
    gacha.DestroyNow();
    // Battle is already gone, so the latest remaining config is Lobby's, with 100.
    EXPECT_EQ(RenderSettings::Instance().fogEnd, 100);
    lobby.DestroyNow();
    EXPECT_EQ(RenderingConfig::Instance(), nullptr);
    // Without any config the last values stay in effect; nothing is reset.
    EXPECT_EQ(RenderSettings::Instance().fogEnd, 100);
}

TEST_F(FrameworkComponents, AtMostOneLevelOfDetailIsShown) {
    SceneObject& ship =
        Make(R"(object "Ship" { object "Near" { MeshRenderer { } } object "Far" { MeshRenderer { } } })");
    MeshRenderer* nearby = ship.Child(0).GetComponent<MeshRenderer>();
    MeshRenderer* far = ship.Child(1).GetComponent<MeshRenderer>();
    const auto shown = [&] {
        return (nearby->IsEnabled() ? "near " : "") + std::string(far->IsEnabled() ? "far" : "");
    };

    LodLevelsCollector levels;
    levels.LodLevelCollectors = {{.MeshRenderers = {nearby}}, {.MeshRenderers = {far}}};
    // A negative level shows the nearest one.
    levels.UpdateLod(-1);
    EXPECT_EQ(shown(), "near ");
    levels.UpdateLod(1);
    EXPECT_EQ(shown(), "far");
    levels.UpdateLod(2);
    // Level 2 is past the two that exist, so nothing is shown.
    EXPECT_EQ(shown(), "");

    LodLevelsCollector single;
    single.AlwaysVisibleForLastLodLevel = true;
    // The second level has no renderers of its own and refers to level 0 instead. Level 5 is past
    // the end and shows the last level, which again leads to level 0. Returning to 0 at the end
    // checks that the renderer isn't left switched off.
    single.LodLevelCollectors = {{.MeshRenderers = {nearby}}, {.MeshRenderers = {}, .ReplaceLodIndex = 0}};
    for (const int level : {0, 1, 5, 0}) {
        single.UpdateLod(level);
        EXPECT_EQ(shown(), "near ") << level;
    }

    source->files["Resources/LodSettings.asset"] = "LodSettings { Lod1CameraDistance = 20 }";
    // The argument is a squared distance: the limit of 20 becomes 400, and 400 itself already
    // belongs to level 1.
    EXPECT_EQ(LodSettings::GetLodIndex(399), 0);
    EXPECT_EQ(LodSettings::GetLodIndex(400), 1);
}

TEST_F(FrameworkComponents, TheScreenTurnsWithTheDevice) {
    const char* text =
        "object \"Screen\" { OrientationAdjust { _supportedOrientations = [ LandscapeLeft, LandscapeRight ] } }";
    Make(text);
    prefab = nullptr;
    // A second object with the same component; only one of them may control the screen.
    SceneObject& second = Make(text);
    Screen& screen = Screen::Instance();
    // Unknown isn't a direction and Portrait isn't supported, so both keep the last orientation,
    // LandscapeRight.
    for (const auto& [device, expected] :
         {std::pair(ScreenOrientation::LandscapeRight, ScreenOrientation::LandscapeRight),
          {ScreenOrientation::Unknown, ScreenOrientation::LandscapeRight},
          {ScreenOrientation::Portrait, ScreenOrientation::LandscapeRight},
          {ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeLeft}}) {
        screen.deviceOrientation = device;
        SceneLoop::Instance().Update();
        // Destroyed components are freed here, which the check after the loop relies on.
        SceneLoop::Instance().FreeDestroyed();
        EXPECT_EQ(screen.orientation, expected) << EnumName(device);
    }
    // The second object has lost its component and the first one stays in charge.
    EXPECT_TRUE(second.Components().empty());
}

TEST_F(FrameworkComponents, ATimelinesMarkersCarryTheirValues) {
    source->files["Shoot.asset"] = "SignalAsset { }";
    // All three markers use the same asset, so it is their kind and time that decide what reaches
    // the gun. The second carries no number.
    source->files["Salvo.asset"] = R"(TimelineAsset { tracks = [ { markers = [
        { kind = SignalEmitterWithInt, markerTime = 0.1, asset = "Shoot.asset", parameter = 3 }
        { kind = SignalEmitterForReceivedShip, markerTime = 0.1, asset = "Shoot.asset", Type = ShowDesc }
        { kind = SignalEmitterWithInt, markerTime = 1, asset = "Shoot.asset", parameter = 50 } ] } ] })";
    SceneObject& ship = Make(R"(object "Ship" { Gun { }, TimelinePlayer { timeline = "Salvo.asset" }
        SignalReceiverWithInt { signalAssetEventPairs = [ { signalAsset = "Shoot.asset", events = [ @ ] } ] } })");
    Frame::Instance().Step(0.3);
    // After 0.3 seconds the markers at 0.1 have passed, but not the one at 1; otherwise the sum
    // would be 53.
    EXPECT_EQ(ship.GetComponent<Gun>()->shots, 3);
}

TEST_F(FrameworkComponents, SignalsReachOnlyTheirListedReceivers) {
    source->files["Shoot.asset"] = "SignalAsset { }";
    source->files["Turn.asset"] = "SignalAsset { }";
    SceneObject& ship = Make(R"(object "Ship" {
        Gun { }
        SignalReceiverWithInt { signalAssetEventPairs = [ { signalAsset = "Shoot.asset", events = [ @, @ ] }, { signalAsset = "Turn.asset" } ] }
    })");
    SignalEmitterWithInt signal;
    signal.parameter = 3;
    signal.asset = Assets::Instance().Load<SignalAsset>("Shoot.asset");
    SignalEmitterWithFloat other;
    other.asset = signal.asset;
    auto& receiver = *ship.GetComponent<SignalReceiver>();
    receiver.OnNotify(signal);
    // The asset matches, but a signal with a float must not reach listeners for an int.
    receiver.OnNotify(other);
    signal.asset = Assets::Instance().Load<SignalAsset>("Turn.asset");
    receiver.OnNotify(signal);
    // Two calls with 3 each; the other two notifications add nothing.
    EXPECT_EQ(ship.GetComponent<Gun>()->shots, 6);
}

}  // namespace
