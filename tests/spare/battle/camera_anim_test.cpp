/*
 * Plays a camera animation in fixed frames through its delay, fade-in, hold and fade-out, and
 * checks the camera's field of view and position.
 */
#include "spare/battle/camera_anim.h"

#include <gtest/gtest.h>

#include "engine/frame.h"

TEST(BattleCameraAnim, MovesTheCameraHoldsAndReturns) {
    const auto pass = [](double seconds) {
        // 50 frames a second, rounded, so 0.1 seconds give exactly 5 frames.
        for (long frame = std::lrint(seconds * 50); frame > 0; --frame) Frame::Instance().Step(0.02);
    };
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    BattleCameraAnimConfig config;
    BattleCameraAnim& anim = config.OnBulletCriticalHitAnim;
    anim.CameraMoveEnabled = anim.FovAnimEnabled = true;
    anim.CameraMoveOffset = {0, 4, 0};
    anim.CameraFovScale = 0.5f;
    for (CameraAnimSetting* setting : {&anim.MoveAnimSetting, &anim.FovAnimSetting}) {
        setting->Delay = 0.2f;
        setting->FadeInTime = setting->FadeOutTime = 0.3f;
    }
    anim.BeginAnim(&camera.Owner(), &camera, nullptr);
    pass(0.1);
    // Still within the delay of 0.2 seconds.
    EXPECT_EQ(camera.fieldOfView, 60);
    pass(1);
    // Delay and fade-in end after 0.5 seconds, and 60 * 0.5 is 30.
    EXPECT_EQ(camera.fieldOfView, 30);
    EXPECT_EQ(camera.Owner().Position().y, 4);
    EXPECT_TRUE(config.IsPlaying());
    anim.EndAnim(&camera.Owner(), &camera);
    // Enough for the fade-out of 0.3 seconds, but not for another delay before it.
    pass(0.4);
    EXPECT_EQ(camera.fieldOfView, 60);
    EXPECT_EQ(camera.Owner().Position().y, 0);
    EXPECT_FALSE(config.IsPlaying());
    DestroySingletons();
}
