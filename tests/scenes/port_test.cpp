/*
 * Drives the lobby camera with simulated fingers and frames, and checks where the view ends up
 * after drags, swipes, pinches and moves to buildings. The Port fixture builds a camera and the
 * box that limits its movement, and its tests change an input, run frames and then compare
 * positions. Screen size, fingers and frames are singletons shared by the whole process, so the
 * fixture sets the size anew and destroys the singletons after each test. The last tests cover the
 * highlight of a pressed building, and the cameras that adapt to the aspect ratio and switch each
 * other off.
 */
#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/screen.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "framework/scene/math_utility.h"
#include "scenes/lobby_buildings.h"
#include "scenes/lobby_camera_controller.h"
#include "scenes/scene_cameras.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// Puts the camera at height 100, looking down at 45 degrees from z = -100, so the center of the
// view meets the ground at the origin. Tests rely on this when they compare ViewCenter with plain
// coordinates.
struct Port : testing::Test {
    Port() {
        ui::Stage::Instance().SetScreenSize(1920, 1080);
        Screen::Instance().width = 1920, Screen::Instance().height = 1080;
        SceneObject& object = SceneObject::Create("LobbyCamera");
        // The object stays inactive until its components and their fields are set, so that the
        // controller starts with its limits and its area in place.
        object.SetActive(false);
        object.tag = "MainCamera";
        object.SetPosition({0, 100, -100});
        object.SetEulerAngles({45, 0, 0});
        object.AddComponent<Camera>().fieldOfView = 40;
        camera = &object.AddComponent<LobbyCameraController>();
        camera->MovementSpeed = 40;
        // Ranges with equal ends pin height and pitch, so a drag can only shift the view. The zoom
        // test widens them.
        camera->HeightRange = {100, 100};
        camera->PitchAngleRange = {45, 45};
        SceneObject& area = SceneObject::Create("Area");
        camera->MovementCollider = &area.AddComponent<BoxCollider>();
        // Centered on the origin, the box lets the view go from -100 to 100 in x and z.
        camera->MovementCollider->size = {200, 10, 200};
        object.SetActive(true);
        Step();
    }
    ~Port() override { DestroySingletons(); }

    // Runs whole frames of 0.02 seconds and rounds a remainder up: Step(0.05) runs three frames,
    // with 0.05, 0.03 and 0.01 seconds left before each.
    static void Step(double seconds = 0.02) {
        for (; seconds > 0; seconds -= 0.02) Frame::Instance().Step(0.02);
    }
    Vector3 ViewCenter() const { return camera->CameraViewCenterToWorldPoint(camera->Owner().Position()); }

    Ref<LobbyCameraController> camera;
};

TEST_F(Port, TheGroundStaysUnderTheFinger) {
    // Follows the ray of a screen point down to the plane y = 0. From height 100 with a direction
    // whose y is -0.5, the ray is 200 long. The direction must not be horizontal, or the division
    // has no finite result.
    const auto groundAt = [&](const Vector2& point) {
        const Ray ray = camera->MainCamera()->ScreenToRay(point);
        return ray.origin - ray.direction * (ray.origin.y / ray.direction.y);
    };
    Fingers& fingers = Fingers::Instance();
    const Vector3 touched = groundAt({900, 500});
    fingers.Down(1, {900, 500});
    Step();
    fingers.Move(1, {1000, 560});
    Step();
    EXPECT_NEAR(glm::distance(groundAt({1000, 560}), touched), 0, 0.5);
    fingers.Up(1, {1000, 560});
    // The finger was lifted where it last lay, so no inertia may carry the ground away from that
    // place in the following frames.
    Step(0.2);
    EXPECT_NEAR(glm::distance(groundAt({1000, 560}), touched), 0, 0.5);

    auto* panel = ui::Make<ui::Graph>();  // a finger that started on the UI doesn't move the camera
    panel->SetSize(1920, 600);
    ui::Stage::Instance().Root().AddChild(panel);
    const Vector3 before = camera->Owner().Position();
    // Fingers count y from the bottom of the screen, the UI from the top. The finger starts at UI
    // height 1080 - 600 = 480, on the panel of height 600, and ends at 1080 - 300 = 780, below it.
    const auto slideOff = [&] {
        fingers.Down(1, {900, 600});
        Step();
        for (const float y : {540, 420, 300}) {
            fingers.Move(1, {900, y});
            Step();
        }
        fingers.Up(1, {900, 300});
        Step();
    };
    slideOff();
    EXPECT_EQ(camera->Owner().Position(), before);
    // Now the panel leaves drags to the camera, so the same gesture has to move it.
    panel->takesOnlyTaps = true;
    slideOff();
    EXPECT_NE(camera->Owner().Position(), before);
}

TEST_F(Port, FingersDoNotMoveTheCameraWhileTheScreenIsLocked) {
    Fingers& fingers = Fingers::Instance();
    // Runs a frame before the move, so that the camera can take note of the finger's start, and
    // one after it, so that it can react. Returns whether the camera's position changed.
    const auto moves = [&](float toX) {
        const Vector3 before = camera->Owner().Position();
        Step();
        fingers.Move(1, {toX, 500});
        Step();
        return camera->Owner().Position() != before;
    };
    fingers.Down(1, {900, 500});
    UIWindowManager::Instance().SetTouchableEnable(false);
    EXPECT_FALSE(moves(1000));  // ignores fingers that were already down
    fingers.Down(1, {900, 500});
    EXPECT_FALSE(moves(1000));
    UIWindowManager::Instance().SetTouchableEnable(true);
    // The finger is pressed anew, since presses made before or during the lock don't count.
    fingers.Down(1, {900, 500});
    EXPECT_TRUE(moves(1000));
}

TEST_F(Port, ASwipeAddsInertiaAfterTheFingerIsLifted) {
    camera->SwipeDamping = 0;
    Fingers& fingers = Fingers::Instance();
    fingers.Down(1, {900, 540});
    Step();
    fingers.Move(1, {910, 540});
    Step();
    const float dragged = ViewCenter().x;
    // Dragging to the right moves the view to the left. The minimum also keeps the comparison
    // below from passing with a camera that stands still.
    ASSERT_LT(dragged, -0.5f);
    fingers.Up(1, {920, 540});
    Step(1);
    // The first 10 pixels move the view by dragged, the 10 pixels at lifting by as much again, and
    // inertia adds 40/60 of it. A dragged of -0.6 would end at -1.2 - 0.4 = -1.6.
    EXPECT_NEAR(ViewCenter().x, 2 * dragged + dragged / 60 * 40, 0.01);  // the last step, plus its speed as inertia
}

TEST_F(Port, ASwipeGoesAsFarWhenFramesAreSlow) {
    camera->SwipeDamping = 6;
    Fingers& fingers = Fingers::Instance();
    std::vector<float> ways;
    for (const float frame : {1 / 60.0f, 1 / 20.0f}) {
        const float start = ViewCenter().x;
        Vector2 place(900, 540);
        fingers.Down(1, place);
        // The finger moves 400 pixels per second. The limit of 0.19 gives 12 frames of 1/60 or 4
        // frames of 1/20, in both cases 0.2 seconds and 80 pixels. A limit of 0.2 could add a
        // frame through rounding.
        for (float time = 0; time < 0.19f; time += frame) {
            Frame::Instance().Step(frame);
            fingers.Move(1, place += Vector2(400 * frame, 0));
        }
        fingers.Up(1, place);
        // Lets the inertia run out before the way is measured. The second swipe begins where the
        // first ended, hence the differences to start.
        Step(2);
        ways.push_back(ViewCenter().x - start);
    }
    EXPECT_NEAR(ways[1] / ways[0], 1, 0.15);
}

TEST_F(Port, ANarrowScreenShowsTheSameWidthOfThePort) {
    Camera& seen = *camera->MainCamera();
    seen.composedAspect = 16 / 9.0f;
    // Returns the width and the height of the view at a distance of 100, after a frame in which
    // the camera can adapt to the new screen.
    const auto edges = [&](int width, int height) {
        Screen::Instance().width = width, Screen::Instance().height = height;
        Step();
        const auto corners = seen.ViewCornersAt(100);
        return Vector2(glm::distance(corners[0], corners[3]), glm::distance(corners[0], corners[1]));
    };
    const Vector2 composed = edges(1920, 1080);
    // A screen narrower than the composed aspect keeps the width and gains height, a wider one
    // keeps the height and gains width. If 16:9 shows 160 by 90, then 4:3 shows 160 by 120 and
    // 2520x1080 shows 210 by 90.
    EXPECT_NEAR(edges(1024, 768).x, composed.x, 0.01);
    EXPECT_NEAR(edges(2520, 1080).y, composed.y, 0.01);
    // Back at the first size the first width must return, so no adaptation may build on the one
    // before.
    EXPECT_NEAR(edges(1920, 1080).x, composed.x, 0.01);
}

TEST_F(Port, PointsOnTheFacesOfABoxAreOutside) {
    BoxCollider& box = *camera->MovementCollider;
    // The box now spans -90 to 110 in x, -5 to 5 in y and -100 to 100 in z. The points in the loop
    // lie exactly on its faces and must count as outside.
    box.center = {10, 0, 0};
    EXPECT_TRUE(Utils::PointInOABB({109.9f, 4.9f, -99.9f}, box));
    for (const Vector3 point : {Vector3(110, 0, 0), {-90, 0, 0}, {0, 5, 0}, {0, 0, -100}})
        EXPECT_FALSE(Utils::PointInOABB(point, box));
    // The test must follow the rotation of the box. In its own axes the point (120, 0, 0) is about
    // 85 away from the origin along both x and z, which is inside, though 120 exceeds the 110 of
    // the unrotated box.
    box.Owner().SetEulerAngles({0, 45, 0});
    EXPECT_TRUE(Utils::PointInOABB({120, 0, 0}, box));
}

TEST_F(Port, ZoomingOutLiftsTheCamera) {
    Fingers& fingers = Fingers::Instance();
    // Moves two fingers symmetrically about the middle of the 1920 wide screen, so that their
    // distance changes but not their center. Both are lifted at the end, or the next call couldn't
    // start a new pinch.
    const auto pinch = [&](float from, float to) {
        fingers.Down(1, {960 - from, 540});
        fingers.Down(2, {960 + from, 540});
        Step();
        fingers.Move(1, {960 - to, 540});
        fingers.Move(2, {960 + to, 540});
        Step();
        fingers.Up(1, {960 - to, 540});
        fingers.Up(2, {960 + to, 540});
        Step();
    };
    camera->FovSpeed = 10;
    camera->HeightRange = {20, 500};
    camera->PitchAngleRange = {20, 45};
    // Closing the fingers from 800 to 80 pixels zooms out until the field of view stops at 70
    // degrees. Height and pitch then stand at the upper ends of their ranges.
    pinch(400, 40);
    EXPECT_FLOAT_EQ(camera->MainCamera()->fieldOfView, 70);
    EXPECT_NEAR(camera->Owner().Position().y, 500, 0.01);
    EXPECT_NEAR(camera->Owner().EulerAngles().x, 45, 0.01);
    for (int i = 0; i < 5; ++i) pinch(40, 400);
    EXPECT_FLOAT_EQ(camera->MainCamera()->fieldOfView, 15);
    EXPECT_NEAR(camera->Owner().Position().y, 20, 0.01);
    // The value fits a scale that goes from 1 at 70 degrees to 2 at 15: at 16 degrees it is 1 +
    // 54/55.
    EXPECT_NEAR(camera->ZoomUIScale(), 2 - 1 / 55.0, 0.001);  // based on the 16 degrees before the last change
}

TEST_F(Port, TheCameraFocusesABuildingAndReturns) {
    SceneObject& hall = SceneObject::Create("GreatHall");
    hall.SetPosition({30, 0, 20});
    SceneObject& focus = SceneObject::Create("Focus", &hall);
    auto& building = hall.AddComponent<BuildingConfig>();
    building.CfgId = 3;
    building.CameraFocusPoint = &focus;
    SceneObject::Create("Buildings").AddComponent<LobbyBuildings>().Buildings = {&building};
    int calls = 0;
    const auto count = Unguarded([&] { ++calls; });

    // The view center starts at the origin, and sqrt(30² + 20²) is about 36 units. At a
    // MovementSpeed of 40 that takes 0.9 seconds.
    camera->MoveToBuilding(3, count);
    camera->FocusBuilding(3, count);  // ignored, because the camera is already moving
    Step(0.9);                        // 0.9 seconds for 36 units, and 0.1 to settle
    EXPECT_EQ(calls, 0);
    Step(0.2);
    EXPECT_EQ(calls, 1);
    EXPECT_NEAR(glm::distance(ViewCenter(), Vector3(30, 0, 20)), 0, 0.1);
    camera->MoveTo({500, 0, 0}, count);  // outside the area
    // The target is limited to x = 100, the edge of the area. From (30, 20) that is about 73 units
    // or 1.8 seconds.
    Step(2.1);
    EXPECT_NEAR(ViewCenter().x, 100, 0.1);

    const Vector3 before = camera->Owner().Position();
    camera->FocusBuilding(7, count);  // doesn't exist
    camera->FocusBuilding(3, count);
    Step(2);
    // MoveToBuilding, MoveTo and the focus on building 3 have each called back once. The two
    // ignored requests must not call back.
    EXPECT_EQ(calls, 3);
    // Focusing puts the camera itself at the focus point, while MoveToBuilding puts the building
    // into the center of the view.
    EXPECT_NEAR(glm::distance(camera->Owner().Position(), focus.Position()), 0, 0.01);
    camera->RevertLastFocus(count);
    Step(2);
    EXPECT_NEAR(glm::distance(camera->Owner().Position(), before), 0, 0.01);

    LobbyBuildings::Instance()->UpdateBuildingsScreenPosition();
    const Vector3 onScreen = camera->MainCamera()->WorldToScreen(hall.Position());
    // The UI counts y from the top and the camera from the bottom, hence the subtraction from the
    // screen height.
    EXPECT_NEAR(building.UIScreenPosition.y, 1080 - onScreen.y, 0.01);
}

// As in the first tutorial after the player has tapped the portal.
TEST_F(Port, TheCameraStaysResetAfterABattle) {
    const Vector3 before = camera->Owner().Position();
    camera->MoveTo({50, 0, 0});
    Step(2);
    Fingers::Instance().Down(1, {960, 540});
    Step();
    Fingers::Instance().Up(1, {960, 540});
    Step();
    ASSERT_NE(camera->Owner().Position(), before);
    // No frame runs after this call, so the reset has to take effect at once. Switching the camera
    // off and on must not bring back the position from before the reset.
    camera->ResetCamera();
    camera->SetCameraEnable(false);
    camera->SetCameraEnable(true);
    EXPECT_EQ(camera->Owner().Position(), before);
}

TEST_F(Port, APressedBuildingLightsUp) {
    SceneObject& market = SceneObject::Create("Market");
    market.SetActive(false);
    auto& renderer = market.AddComponent<MeshRenderer>();
    const auto base = std::make_shared<Material>();
    renderer.materials = {base, base};
    auto& collector = market.AddComponent<BuildingMaterialCollector>();
    auto& group = collector.MaterialConfigs.emplace_back();
    group.BaseMaterial = base;
    group.MeshRenderers = {&renderer};
    auto& building = market.AddComponent<BuildingConfig>();
    building.materialCollector = &collector;
    auto& buildings = market.AddComponent<LobbyBuildings>();
    buildings.Buildings = {&building};
    buildings.BuildingPressedColor = {1.5f, 1.5f, 1, 1};
    market.SetActive(true);
    Step();
    building.AddPressedHighlightEffect();
    // A second press must not add up: a single removal below has to end the effect.
    building.AddPressedHighlightEffect();
    Step(0.3);
    // The light is applied to another material, so that other users of the base material don't
    // light up too.
    ASSERT_NE(renderer.materials[0], base);
    EXPECT_FLOAT_EQ(renderer.materials[0]->GetColor(ShaderPropertyId("_BaseColor")).r, 1.5f);
    building.RemovePressedHighlightEffect();
    Step(0.1);
    EXPECT_NE(renderer.materials[0], base);
    building.AddPressedHighlightEffect();  // interrupts the fade, which must not remove the light
    // Waits longer than the rest of the interrupted fade, so that a late end of it would show
    // here.
    Step(0.4);
    EXPECT_NE(renderer.materials[0], base);
    building.RemovePressedHighlightEffect();
    Step(0.4);
    // After the fade the list holds the base material once, although the renderer started with two
    // slots.
    EXPECT_EQ(renderer.materials, std::vector{base});
}

TEST(SceneCameras, FitTheAspectRatioAndReplaceEachOther) {
    AutoChangeFovByScreenRatio fit;
    // The expected angles lie on a line from 30 degrees at 4:3 to 15 degrees at an aspect of 2.2.
    // At 2.4 the line would give about 11.5, so the last case shows the lower limit.
    for (const auto& [width, height, fov] :
         {std::tuple(1024, 768, 30.0f), {1920, 1080, 22.31f}, {2000, 1000, 18.46f}, {2400, 1000, 15.0f}}) {
        Screen::Instance().width = width, Screen::Instance().height = height;
        EXPECT_NEAR(fit.CalculateCameraFov(), fov, 0.01) << width;
    }
    SceneObject& one = SceneObject::Create("one");
    one.AddComponent<AutoCameraSwitcher>();
    SceneObject& two = SceneObject::Create("two");
    two.AddComponent<AutoCameraSwitcher>();
    EXPECT_FALSE(one.IsActive());
    // While switching is paused, a camera that is activated goes off again and the current one
    // stays. The flag is static and would outlive this test, so it is cleared below.
    AutoCameraSwitcher::Pause = true;
    one.SetActive(true);
    EXPECT_FALSE(one.IsActive());
    EXPECT_TRUE(two.IsActive());
    AutoCameraSwitcher::Pause = false;
    DestroySingletons();
}

}  // namespace
