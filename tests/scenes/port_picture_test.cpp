// Renders the first view of the port from the packed content and saves it as build/test/shots/port.png, and for the
// lowest and highest tiers as port_low.png and port_extreme.png.
#include <gtest/gtest.h>

#include "base/text.h"
#include "engine/asset_types.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/render/scene_renderer.h"
#include "engine/screen.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/version_update.h"
#include "scenes/lobby_buildings.h"
#include "scenes/lobby_camera_controller.h"
#include "services/settings/quality_setting_manager.h"

TEST(PortPicture, IsDrawnWithFewCalls) {
    Screen::Instance().width = 1280, Screen::Instance().height = 720;
    AddAssetTypes();
    InitializeVersions();
    const auto load = BundledScene::LoadAsync("Assets/InnerResources/Scenes/Port.scene");
    // Bounded at 100 frames, 2 simulated seconds, so that a load that never ends can't hang the
    // test.
    for (int i = 0; i < 100 && !load->IsDone(); ++i) Frame::Instance().Step(0.02);
    ASSERT_TRUE(load->IsOk()) << load->error;
    Frame::Instance().Step(0.02);
    ASSERT_TRUE(LobbyBuildings::Instance());
    EXPECT_EQ(LobbyBuildings::Instance()->Buildings.size(), 7u);

    const auto device = GraphicsDevice::WithoutDisplay(1280, 720);
    SceneRenderer renderer(*device);
    device->BeginFrame();
    renderer.Draw();
    device->EndFrame();
    const auto shots = Folders::Instance().readOnly.parent_path() / "shots";
    std::filesystem::create_directories(shots);
    device->ReadFrame()->SavePng((shots / "port.png").string());
    // The counters are read before the tier pictures are drawn, so both limits concern the first
    // picture alone. RecordProperty also puts the numbers into the test report, where a slow
    // growth shows before a limit is reached.
    EXPECT_LT(device->Counters().drawCalls, 200);
    EXPECT_LT(device->Counters().triangles, 300000);
    RecordProperty("drawCalls", device->Counters().drawCalls);
    RecordProperty("triangles", device->Counters().triangles);

    // Initialized only after port.png was drawn, so that picture doesn't depend on a tier.
    QualitySettingManager::Instance().Initialize({});
    for (int i = 0; i < 10; ++i) Frame::Instance().Step(0.02);
    std::vector<int> skyInTheCorner;
    for (const QualityTypeEnum tier : {QualityTypeEnum::Low, QualityTypeEnum::Extreme}) {
        QualitySettingManager::Instance().ChangeQualitySetting(tier, true);
        device->BeginFrame();
        renderer.Draw();
        device->EndFrame();
        const auto picture = device->ReadFrame();
        picture->SavePng((shots / fmt::format("port_{}.png", Lower(EnumName(tier)))).string());
        // Blue of the corner pixel, in the order of the loop: index 0 is Low, index 1 is Extreme.
        skyInTheCorner.push_back(picture->At(0, 0).b);
    }
    // Stored color values aren't proportional to light. With a gamma of 2.2, 0.75 of the light is
    // 0.75^(1/2.2), about 0.877 of the value: a blue of 200 at Low should be near 175 at Extreme.
    EXPECT_NEAR(skyInTheCorner[1], skyInTheCorner[0] * 0.877, 8);  // the vignette reduces the light to 0.75

    bool hasArrived = false;  // the camera must cross the port quickly
    // The callback writes to a local variable, so it has to run before the test returns. The loop
    // below gives it 2 simulated seconds.
    LobbyCameraController::Instance()->MoveTo({50, 0, 0}, Unguarded([&] { hasArrived = true; }));
    for (int i = 0; i < 100; ++i) Frame::Instance().Step(0.02);
    EXPECT_TRUE(hasArrived);
    DestroySingletons();
}
