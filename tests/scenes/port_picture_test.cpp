// The port as the player sees it first, drawn from the packed content and saved as build/test/shots/port.png.
#include <gtest/gtest.h>

#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/render/render_table.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"
#include "framework/assets/bundled_scene.h"
#include "framework/assets/version_update.h"
#include "framework/framework_table.h"
#include "scenes/lobby_buildings.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/scene_table.h"

TEST(PortPicture, IsDrawnWithFewCalls) {
    Screen::Instance().width = 1280, Screen::Instance().height = 720;
    AddTextAssetLoaders();
    AddRenderComponents();
    AddFrameworkComponents();
    AddSceneComponents();
    InitializeVersions();
    const auto load = BundledScene::LoadAsync("Assets/InnerResources/Scenes/Port.scene");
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
    EXPECT_LT(device->Counters().drawCalls, 200);
    EXPECT_LT(device->Counters().triangles, 300000);
    RecordProperty("drawCalls", device->Counters().drawCalls);
    RecordProperty("triangles", device->Counters().triangles);

    bool hasArrived = false;  // nobody waits long for the camera to cross the port
    LobbyCameraController::Instance()->MoveTo({50, 0, 0}, Unguarded([&] { hasArrived = true; }));
    for (int i = 0; i < 100; ++i) Frame::Instance().Step(0.02);
    EXPECT_TRUE(hasArrived);
    DestroySingletons();
}
