/*
 * Tests parts of scenes one by one: the cameras of the ship selection, the path of expedition
 * levels, screen positions of raid points, render textures, ship zoom, levels of detail and camera
 * shake. Each test builds its objects in code with At, sets the fields that a scene file would
 * fill, and calls the component or runs frames. The expected numbers follow from the positions
 * given in the test. Objects and settings live in singletons, which the fixture destroys after
 * each test.
 */
#include <gtest/gtest.h>

#include "battle/presentation/shake_camera.h"
#include "battle/ships/model_lod_controller.h"
#include "engine/frame.h"
#include "engine/render/render_settings.h"
#include "engine/rig/camera_brain.h"
#include "engine/screen.h"
#include "scenes/expedition_items_anchor.h"
#include "scenes/player_select_ship_config.h"
#include "scenes/pvp_scene_controller.h"
#include "scenes/render_to_texture.h"
#include "scenes/ships/lobby_ship_zoom_controller.h"

namespace {

struct SceneParts : testing::Test {
    ~SceneParts() override { DestroySingletons(); }

    static SceneObject& At(const char* name, const Vector3& position) {
        SceneObject& object = SceneObject::Create(name);
        object.SetPosition(position);
        return object;
    }
    // Frames of 0.05 seconds. A remainder counts as a whole frame, so waits are slightly longer
    // rather than shorter than asked.
    static void Step(double seconds) {
        for (; seconds > 0; seconds -= 0.05) Frame::Instance().Step(0.05);
    }
};

TEST_F(SceneParts, TheCameraGoesToTheShipThatIsSelected) {
    SceneObject& main = At("Main", {0, 0, 0});
    main.tag = "MainCamera";
    main.AddComponent<Camera>();
    main.AddComponent<CameraBrain>().defaultBlend.seconds = 2;
    SceneObject& overall = At("Overall", {0, 10, 0});
    overall.AddComponent<VirtualCamera>();
    auto& config = At("Config", {}).AddComponent<PlayerSelectShipConfig>();
    config.OverallVirtualCamera = &overall;
    for (int i = 0; i < 2; ++i) {
        // The ship cameras stand at x = 10 and x = 11, so the final position tells which one was
        // chosen.
        SceneObject& camera = At("Ship camera", {10.0f + i, 0, 0});
        camera.AddComponent<VirtualCamera>().fieldOfView = 30;
        config.ShipPositions.push_back({nullptr, &At("Ship", {}), &camera});
    }
    Step(0.1);
    EXPECT_EQ(config.CameraBlendTime(), 2);
    EXPECT_EQ(main.Position(), Vector3(0, 10, 0));  // immediately, because there was no ship before

    // There are only two ships, so 7 must be ignored and must not disturb the selection that
    // follows.
    config.OnSelectShip(7);
    config.OnSelectShip(1);
    Step(1);
    // Half of the 2 second blend has passed, so the camera is about halfway between x = 0 and x =
    // 11.
    EXPECT_NEAR(main.Position().x, 5.5f, 0.5f);
    Step(1.2);
    EXPECT_EQ(main.Position(), Vector3(11, 0, 0));
    EXPECT_EQ(main.GetComponent<Camera>()->fieldOfView, 30);
    config.OnUnselectShip();
    Step(2.2);
    EXPECT_EQ(main.Position(), Vector3(0, 10, 0));

    // Two models at one place check that ClearShips removes every child and not just the first.
    SceneObject::Create("Model", config.GetShipPositionTrans(0));
    SceneObject::Create("Model", config.GetShipPositionTrans(0));
    config.ClearShips();
    EXPECT_EQ(config.GetShipPositionTrans(0)->ChildCount(), 0);
    // -1 lies before the first ship and 2 just after the last. Both give null instead of reading
    // outside the list.
    EXPECT_EQ(config.GetShipPositionTrans(-1), nullptr);
    EXPECT_EQ(config.GetTutorialFingerPositionTrans(2), nullptr);
}

TEST_F(SceneParts, ExpeditionLevelsFormAWindingPath) {
    auto& anchor = At("Anchor", {}).AddComponent<ExpeditionItemsAnchor>();
    anchor.BottomLeftPoint = &At("Left", {0, 1, 0});
    anchor.BottomRightPoint = &At("Right", {-50, 1, 0});
    anchor.TopCenterPoint = &At("Top", {-25, 1, -200});
    // The second run checks that SetData replaces the earlier places instead of adding to them.
    for (int run = 0; run < 2; ++run) {
        anchor.SetData(20);  // distances: 10 within a row, 10 towards the horizon
        // A row has five steps of 50/5 = 10 in x, from right to left and then back. In z, an item
        // lies at -10 times its index plus a shift that bends the path: index 2 at -20 - 5, index
        // 4 at -40 + 5, index 6 at -60 - 7.5. The row ends 0, 5 and 10 have no shift.
        const std::tuple<int, float, float> places[] = {{0, -50, 0},     {1, -40, -10},     {2, -30, -25},
                                                        {4, -10, -35},   {5, 0, -50},       {6, -10, -67.5f},
                                                        {10, -50, -100}, {11, -40, -117.5f}};
        for (const auto& [index, x, z] : places)
            EXPECT_EQ(anchor.GetItemPosition3D(index, false), Vector3(x, 1, z)) << index;
        // Index 20 follows the last of the 20 levels. It is centered between left and right, 15
        // beyond the top point.
        EXPECT_EQ(anchor.GetItemPosition3D(20, true), Vector3(-25, 1, -215));
    }
}

TEST_F(SceneParts, TheRaidButtonsStandOverTheirPlaces) {
    Screen::Instance().width = 1000, Screen::Instance().height = 500;
    auto& raid = At("Raid", {}).AddComponent<PvpSceneController>();
    raid.MainCamera = &At("Camera", {}).AddComponent<Camera>();
    raid.RaidPointTrans = &At("Raid point", {0, 0, 10});
    raid.TagTeamPointTrans = &At("Tag team point", {2, 1, 10});
    // The point lies straight ahead of the camera, hence in the middle of the 1000 by 500 screen.
    EXPECT_NEAR(raid.GetRaidPointScreenPos().x, 500, 0.1f);
    EXPECT_NEAR(raid.GetRaidPointScreenPos().y, 250, 0.1f);
    EXPECT_GT(raid.GetTagTeamPointScreenPos().x, 510);  // further right and up
    // A higher point has a smaller y here, because these positions count from the top.
    EXPECT_LT(raid.GetTagTeamPointScreenPos().y, 240);
}

TEST_F(SceneParts, RenderTexturesFollowTheScreenSize) {
    // The odd width shows the rounding: half of 1001 is cut to 500.
    Screen::Instance().width = 1001, Screen::Instance().height = 500;
    auto& camera = At("Camera", {}).AddComponent<Camera>();
    auto& picture = At("Picture", {}).AddComponent<RenderToTextureBase>();
    picture.ResolutionScale = ResolutionMulltiplier::Half;
    picture.SetTargetCamera(&camera);
    const auto first = picture.RenderTexture();
    EXPECT_EQ(first->Width(), 500);
    picture.UpdateRenderTexture();
    // With an unchanged size the texture must stay the same object, so no new one is made and
    // those who hold it keep a current picture.
    EXPECT_EQ(picture.RenderTexture(), first);
    picture.Resolution = {64, 0};  // ignored, because one dimension is missing
    picture.UpdateRenderTexture();
    EXPECT_EQ(picture.RenderTexture(), first);
    picture.Resolution = {64, 32};
    picture.UpdateRenderTexture();
    // ResolutionScale applies to a fixed Resolution too: half of 32 is 16.
    EXPECT_EQ(camera.target->Height(), 16);
    picture.SetEnabled(false);
    EXPECT_FALSE(camera.target);

    RenderSettings& settings = RenderSettings::Instance();
    settings.quality.lodBias = 3;
    // Takes the current values when it is constructed, so it has to be made after lodBias is set
    // and before Set changes anything. Set halves the bias from 3 to 1.5.
    const RenderToTextureBase::RenderingSettingData before;
    before.Set(camera);
    EXPECT_TRUE(camera.invertsCulling && !settings.fog && settings.quality.lodBias == 1.5f);
    before.Restore(camera);
    EXPECT_TRUE(!camera.invertsCulling && settings.fog && settings.quality.lodBias == 3);
}

TEST_F(SceneParts, TheZoomFitsTheLengthOfTheShip) {
    SceneObject& rig = At("Camera", {});
    const auto& camera = rig.AddComponent<Camera>();
    auto& zoom = rig.AddComponent<LobbyShipZoomController>();
    // Lengths 5 and 40 give the two ends, 50 degrees at z = -10 and 70 degrees at z = -6. Length
    // 15 lies a quarter of the way in both: 50 + 20/4 = 55 and -10 + 4/4 = -9.
    for (const auto& [length, fov, z] : {std::tuple{15, 55, -9}, {40, 70, -6}, {5, 50, -10}}) {
        zoom.SetupShipCameraFov({2, 3, length});
        Step(1.5);
        EXPECT_NEAR(camera.fieldOfView, fov, 0.01) << length;
        EXPECT_NEAR(rig.LocalPosition().z, z, 0.01) << length;
    }
}

TEST_F(SceneParts, ResettingAModelShowsItsLowestDetail) {
    auto& model = At("Gun", {}).AddComponent<ModelLodController>();
    for (const char* name : {"0", "1", "2"}) model.Lods.emplace_back(&At(name, {}));
    // Joins the names of the active levels, so a single digit proves that exactly one level is
    // visible.
    const auto shown = [&] {
        std::string names;
        for (const SceneObject* level : model.Lods) names += level->IsActive() ? level->Name() : "";
        return names;
    };
    model.OnInit(100);
    // 5 is beyond the last level and is limited to it.
    model.SwitchLod(5);
    EXPECT_EQ(shown(), "2");
    model.SwitchLod(0);
    EXPECT_EQ(shown(), "0");
    model.ResetLodToDefault();
    EXPECT_EQ(shown(), "2");
}

TEST_F(SceneParts, ACameraShakesAsOftenAsItIsTold) {
    SceneObject& camera = At("Camera", {});
    auto& shake = At("Blast", {}).AddComponent<ShakeCamera>();
    shake.TargetCamera = &camera;
    shake.LoopTimes = 3;
    int shakes = 0;
    bool wasAtRest = true;
    for (int frame = 0; frame < 240; ++frame) {
        Frame::Instance().Step(0.05);
        const bool isAtRest = camera.LocalPosition() == Vector3(0);
        // Counts the frames in which the camera leaves its rest position. std::exchange returns
        // the state of the previous frame while storing the new one, so a shake of many frames
        // counts once.
        shakes += std::exchange(wasAtRest, isAtRest) && !isAtRest;
    }
    EXPECT_EQ(shakes, 3);
    // After 12 simulated seconds the camera must be back in place, not stopped in the middle of a
    // shake.
    EXPECT_TRUE(wasAtRest);
}

}  // namespace
