// Tests the battle's cameras without a battle: control by fingers, and duration and view of clips.
#include <gtest/gtest.h>

#include "battle/camera/camera_clip.h"
#include "battle/stage/battle_common_config.h"
#include "battle/stage/round_points.h"
#include "engine/asset_types.h"
#include "engine/frame.h"
#include "engine/render/render_settings.h"
#include "engine/scene/prefab.h"
#include "engine/screen.h"

namespace {

struct BattleCameraTest : testing::Test, Tracked {
    BattleCameraTest() { AddAssetTypes(); }
    ~BattleCameraTest() override { DestroySingletons(); }

    static BattleCameraClipController& MakeClip(const std::string& body) {
        const auto prefab = std::static_pointer_cast<Prefab>(
            LoadTextAsset("object \"Clip\" { active = false\n" + body + "}", "a.prefab"));
        return *SceneObject::Instantiate(*prefab->root).GetComponent<BattleCameraClipController>();
    }

    static SceneObject* At(const Vector3& position) {
        SceneObject& object = SceneObject::Create("Ship");
        object.SetPosition(position);
        return &object;
    }

    static void Pass(double seconds) {
        for (long frame = std::lrint(seconds * 50); frame > 0; --frame) Frame::Instance().Step(0.02);
    }

    Callback<void()> CountEnd() {
        return Guard(this, [this] { ++ends; });
    }
    int ends = 0;
};

constexpr const char* kTwoInTurn = R"(
    BattleCameraClipController { CameraClipType = VCameraBlendList, VCameraBlendList = @List }
    object "List" {
        BlendListCamera { instructions = [ { camera = @List/A, hold = 1, blend = { style = Cut, seconds = 9 } },
                                           { camera = @List/B, hold = 0.5, blend = { seconds = 0.5 } } ] }
        object "A" { VirtualCamera { followOffset = (-4, 2, 6) } }
        object "B" { VirtualCamera { followOffset = (-9, 3, 0) } }
    })";

TEST_F(BattleCameraTest, AClipEndsOnceAndRestoresTheShadowDistance) {
    BattleCameraClipController& clip = MakeClip(kTwoInTurn);
    const float& shadows = RenderSettings::Instance().quality.shadowDistance;
    SceneObject* ship = At({100, 0, 0});
    clip.PlayCameraClip(true, ship, ship, true, CountEnd());
    Pass(1.9);
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(shadows, 35);
    Pass(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(shadows, 150);
    EXPECT_EQ(VirtualCamera::Live(), nullptr);
    EXPECT_EQ(ship->ChildCount(), 0);

    clip.PlayCameraClip(true, ship, ship, true, CountEnd());
    clip.Finish();
    Pass(3);
    EXPECT_EQ(ends, 2);
}

TEST_F(BattleCameraTest, AClipWithoutACameraEndsAtOnce) {
    for (const char* kind : {"Timeline", "VirtualCamera", "VCameraBlendList"})
        MakeClip(fmt::format("BattleCameraClipController {{ CameraClipType = {} }}", kind))
            .PlayCameraClip(true, At({}), At({}), false, CountEnd());
    EXPECT_EQ(ends, 3);
}

TEST_F(BattleCameraTest, ACloseupClipIsMirroredForTheOtherFleet) {
    BattleCameraClipController& clip = MakeClip(kTwoInTurn);
    clip.SkillCloseupConfig = std::make_shared<GunSkillCloseupConfig>();
    clip.SkillCloseupConfig->AnimDuration = 3;
    EXPECT_EQ(clip.Duration(), 3);
    SceneObject* ship = At({100, 0, 0});
    for (const auto& [isPlayerSide, x] : {std::pair(false, 104), {true, 96}, {false, 104}}) {
        clip.PlayCameraClip(isPlayerSide, ship, ship, false, {});
        EXPECT_EQ(VirtualCamera::Live()->View().position, Vector3(x, 2, 6));
        clip.Finish();
    }
}

TEST_F(BattleCameraTest, EachTargetShiftsTheCameraOnce) {
    BattleCameraClipController& clip = MakeClip(R"(
        BattleCameraClipController { CamAnimType = CameraLookAt, CameraClipType = VirtualCamera, VirtualCamera = @Mix
                                     VCameraTargetGroup = @Targets, MixingCameraList = [ @Mix ] }
        object "Targets" { TargetGroup { slots = [ { }, { } ] } }
        object "Mix" { MixingCamera { cameras = [ { }, { }, { } ] } })");
    const auto weights = [&] {
        const auto& cameras = clip.MixingCameraList[0]->cameras;
        return Vector3(cameras[0].weight, cameras[1].weight, cameras[2].weight);
    };
    SceneObject* first = At({50, 0, 0});
    clip.PlayCameraClip(true, At({}), first, false, {});
    clip.AddTargetToTargetGroup(first);
    EXPECT_EQ(weights(), Vector3(0.5f, 0.5f, 0));
    for (SceneObject* target : {first, At({-100, 0, 0}), At({900, 0, 0})}) clip.AddTargetToTargetGroup(target);
    EXPECT_EQ(weights(), Vector3(0.5f, 0.5f, 0));
    Pass(0.3);
    EXPECT_EQ(weights(), Vector3(0, 0.75f, 0.25f));
}

TEST_F(BattleCameraTest, ACameraAlongTheLineOfFireStandsBehindTheShip) {
    BattleCameraClipController& clip = MakeClip(R"(
        BattleCameraClipController { CamAnimType = CameraLookAt, CameraClipType = VirtualCamera, VirtualCamera = @Eye
                                     ParentTarget = TargetShip, LookatTarget = SkillTargetShip, EnableFollowAlongLookAt = true }
        object "Eye" { VirtualCamera { followOffset = (6, 5, 8) } })");
    SceneObject* ship = At({});
    ship->SetEulerAngles({0, 90, 0});
    clip.PlayCameraClip(true, ship, At({0, 0, 70}), false, {});
    EXPECT_LT(glm::distance(VirtualCamera::Live()->View().position, Vector3(0, 5, -10)), 1e-4f);
}

TEST_F(BattleCameraTest, FieldOfViewFitsTheScreenAndShipBarHeightTheDistance) {
    for (const auto& [width, fov] : {std::pair(1000, 40.0f), {1440, 40}, {1920, 34.87f}, {2376, 30}, {3000, 30}}) {
        Screen::Instance().width = width;
        EXPECT_NEAR(BattleGroupsPosition().CameraFov(), fov, 0.01f) << width;
    }
    const Curve even{{{0, 0, 1, 1}, {1, 1, 1, 1}}};
    const ShipNamePositionConfig bars{even, even, {0, 100}, {2, 6}, {20, 40}, {1, 5}, 2};
    EXPECT_NEAR(bars.GetShipNamePositionHeight(50, 30), 2 + 2 + 1 + 0.25f * 3.5f, 1e-4f);
    EXPECT_NEAR(bars.GetShipNamePositionHeight(-9, 99), 3, 1e-4f);
}

}  // namespace
