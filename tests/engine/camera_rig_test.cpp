/*
 * Builds small scenes from text, steps them and compares the pose of the real camera with values
 * worked out by hand. Virtual cameras only describe a view; the brain on the "Eye" object picks
 * one, blends towards it and moves the real camera. Results therefore appear only after a Step.
 * Blends are linear with round durations, so each step of 0.25 s moves a known fraction of the
 * way.
 */
#include "engine/render/camera.h"
#include "engine/rig/camera_brain.h"
#include "engine/rig/clip_cameras.h"
#include "engine/rig/impulses.h"
#include "engine/text_scene.h"

namespace {

// The object is declared first because the two references below are looked up in it. Without a
// matching table entry, a change of camera takes 1 s.
struct CameraRig : TextScene {
    SceneObject& eye =
        Make(R"(object "Eye" { Camera { }, CameraBrain { defaultBlend = { style = Linear, seconds = 1 } } })");
    CameraBrain& brain = *eye.GetComponent<CameraBrain>();
    Camera& camera = *eye.GetComponent<Camera>();
};

TEST_F(CameraRig, FollowsAndAimsInTheTargetsOwnSpace) {
    SceneObject& ship = Make(R"(object "Ship" { position = (10, 0, 0), euler = (0, 90, 0), scale = (3, 3, 3)
        object "Cam" { VirtualCamera { follow = @, followOffset = (0, 5, -20), lookAt = @, lookAtOffset = (0, 5, 1) } } })");
    Step(0.1);
    // The ship's forward is x, so -20 along it gives x = 10 - 20 = -10. The scale of 3 does not
    // stretch the offset.
    EXPECT_AT(eye.Position(), -10, 5, 0);
    EXPECT_AT(eye.Forward(), 1, 0, 0);
    ship.SetEulerAngles({0, 0, 0});
    Step(0.1);
    EXPECT_AT(eye.Position(), 10, 5, -20);
    EXPECT_AT(eye.Forward(), 0, 0, 1);
}

TEST_F(CameraRig, BlendsByTheTableAndContinuesFromTheCurrentPosition) {
    // Both entries fit a change from "Main" to "Crit". The one that names both ends wins although
    // it comes second, so the view jumps.
    brain.customBlends = Load<CameraBlendTable>("t.asset", R"(CameraBlendTable { entries = [
        { to = "Crit", blend = { seconds = 9 } }, { from = "Main", to = "Crit", blend = { style = Cut } } ] })");
    SceneObject& main = Make(R"(object "Main" { VirtualCamera { fieldOfView = 40 } })");
    Step(0.25);
    SceneObject& crit = Make(R"(object "Crit" { position = (8, 0, 0), VirtualCamera { fieldOfView = 20 } })");
    Step(0.25);
    EXPECT_AT(eye.Position(), 8, 0, 0);

    crit.SetActive(false);
    Step(0.25);
    // No entry leads to "Main", so the default blend applies: a quarter of the way from 8 to 0 is
    // 6, and from 20 to 40 degrees is 25.
    EXPECT_AT(eye.Position(), 6, 0, 0);
    EXPECT_EQ(camera.fieldOfView, 25);

    brain.customBlends->entries[1].blend = {BlendStyle::Linear, 0.5f};
    crit.SetActive(true);
    Step(0.25);
    // The new blend starts at the current 6 and not at "Main", so half of its 0.5 s leads to 7.
    EXPECT_AT(eye.Position(), 7, 0, 0);
    Step(0.25);
    crit.DestroyNow();
    main.SetPosition({0, 4, 0});
    Step(0.25);
    // The blend leaves from the last view of the destroyed camera, (8, 0, 0), and a quarter of the
    // way to (0, 4, 0) is (6, 1, 0).
    EXPECT_AT(eye.Position(), 6, 1, 0);
}

TEST_F(CameraRig, ABlendListPlaysItsCamerasInOrder) {
    SceneObject& list = Make(R"(object "List" { position = (0, 0, 50)
        BlendListCamera { follow = @, instructions = [ { camera = @A, hold = 0.5 }, { camera = @B, blend = { style = Linear, seconds = 1 } } ] }
        object "A" { VirtualCamera { followOffset = (4, 0, 0) } }
        object "B" { MixingCamera { cameras = [ { camera = @B/L, weight = 3 }, { camera = @B/M, weight = -1 }, { camera = @B/R, weight = 1 } ] }
            object "L" { VirtualCamera { followOffset = (16, 0, 0) } }
            object "M" { VirtualCamera { followOffset = (0, 99, 0) } }
            object "R" { OrbitCamera { followOffset = (0, 0, 32), axisValue = 90 } } } })");
    for (int round = 0; round < 2; ++round) {
        // A negative weight counts as none, so "B" lies at (3 * 16 + 1 * 32) / 4 = 20. After the
        // hold of 0.5 s, each step covers a quarter of the way from 4 to 20. The second round
        // shows that a list starts over when it is switched on again.
        for (const float x : {4, 4, 8, 12, 16, 20, 20}) {
            Step(0.25);
            EXPECT_AT(eye.Position(), x, 0, 50);
        }
        list.SetActive(false);
        Step(0.25);
        list.SetActive(true);
    }
}

TEST_F(CameraRig, ATargetGroupStaysCentredAndInView) {
    SceneObject& all =
        Make(R"(object "All" { object "A" { position = (-10, 0, 0) }, object "B" { position = (40, 0, 0) }
        object "Group" { TargetGroup { slots = [ { target = @A, radius = 10 }, { target = @B, weight = 0 }, { } ] } }
        object "Cam" { position = (10, 0, -30), VirtualCamera { lookAt = @Group, fieldOfView = 30, groupFraming = 1 } } })");
    auto& group = *all.GetComponentInChildren<TargetGroup>(Inactive::Skip);
    group.slots[1].weight = 1;
    group.Recompute();
    // With its radius, "A" spans -20 to 0, and "B" extends this to 40, so the middle is 10. The
    // slot without a target adds nothing. Half the width is 30, as is the camera's distance.
    EXPECT_AT(group.Owner().Position(), 10, 0, 0);
    Step(0.1);
    EXPECT_NEAR(camera.fieldOfView, 2 * glm::degrees(std::atan(9 / 16.0f)), 0.01f);  // fits the group's width
    all.FindChild("B")->DestroyNow();
    Step(0.1);
    EXPECT_AT(group.Owner().Position(), -10, 0, 0);
}

TEST_F(CameraRig, AnImpulseShakesOnlyCamerasOnItsChannel) {
    source->files["n.asset"] = "NoiseSignal { position = [ { amplitude = (0, 1, 0), frequency = 1 } ] }";
    auto& impulse = *Make(R"(object "Cam" { VirtualCamera { }, ImpulseSource { definition = {
        signal = "n.asset", randomize = false, amplitudeGain = 2, envelope = { sustain = 0.5, decay = 0.5 } } } })")
                         .GetComponent<ImpulseSource>();
    impulse.Fire(1.5f);
    // The impulse already fired keeps its channel; only the next one uses channel 2, and its
    // strength of 100 must not show.
    impulse.definition.channel = 2;
    impulse.Fire(100);
    // The peak is 1.5 * 2 = 3, a quarter of a wave after the start. At 0.75 s the decay is half
    // over and leaves a quarter of the swing, so -0.75.
    for (const float y : {3.0f, 0.0f, -0.75f, 0.0f, 0.0f}) {
        Step(0.25);
        EXPECT_AT(eye.Position(), 0, y, 0);
    }
}

}  // namespace
