/*
 * Checks how changes of gravity become a tilt strength and then a value that callbacks receive.
 * The fixture plays the device: each tilt changes gravity, advances the frame and updates the
 * manager, in this order. The last tests cover a value that moves towards its target at a fixed
 * speed.
 */
#include "spare/tools/gyro_bridge.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/gyroscope.h"
#include "spare/tools/smooth_value.h"

namespace {

class Gyro : public testing::Test {
protected:
    // The gyroscope, frame and manager are singletons, so without this a test would start with the
    // gravity and strength of the one before.
    ~Gyro() override { DestroySingletons(); }

    static void Tilt(float change) {
        Gyroscope::Instance().gravity.x += change;
        Frame::Instance().Step(0.1);
        GyroManager::Instance().Update();
    }
};

TEST_F(Gyro, ATiltMustBeStrongerToStartThanToContinue) {
    Gyroscope::Instance().gravity = {0, 0, -1};
    const GyroManager::Axis& axis = GyroManager::Instance().Landscape;
    GyroManager::Instance().SetGyroEnable(true);
    // Each number is added to gravity. 0.02 is too weak to start a tilt but enough to continue the
    // one that 0.03 started, and 0.01 ends it. The strength has no sign: -0.11 gives 6, and
    // gyroType holds the direction.
    const std::pair<float, int> steps[] = {{0.02f, 0}, {0.03f, 1}, {0.02f, 1}, {0.01f, 0}, {-0.11f, 6}};
    for (const auto& [change, strength] : steps) {
        Tilt(change);
        EXPECT_EQ(axis.difference, strength) << change;
    }
    EXPECT_EQ(axis.gyroType, GyroManager::EGyroType::ToLeft);
    GyroManager::Instance().SetGyroEnable(false);
}

TEST_F(Gyro, TheValueStaysInItsBoundsAndReturnsAfterASecondOfRest) {
    Gyroscope::Instance().gravity = {0, 0, -1};
    float value = 0;
    {
        // The inner block ends the life of this object, which must disable the gyroscope again.
        // Its value rests at 10 and stops at 10 + 5.
        const GyroBase driven(5, 10, 2, true, Unguarded([&](float now) { value = now; }));
        EXPECT_TRUE(Gyroscope::Instance().isEnabled);
        for (int i = 0; i < 50; ++i) Tilt(0.1f);
        EXPECT_EQ(value, 15);
        // Nine steps are 0.9 seconds of rest, too few to start the return; ten more pass the full
        // second.
        for (int i = 0; i < 9; ++i) Tilt(0);
        EXPECT_EQ(value, 15);
        for (int i = 0; i < 10; ++i) Tilt(0);
        EXPECT_LT(value, 15);
        for (int i = 0; i < 100; ++i) Tilt(0);
        EXPECT_EQ(value, 10);
    }
    EXPECT_FALSE(Gyroscope::Instance().isEnabled);
}

TEST_F(Gyro, ABridgeCanBeResetAndEnded) {
    Gyroscope::Instance().gravity = {0, 0, -1};
    float value = 0;
    GyroBridge bridge(5, 10, 2, true, Unguarded([&](float now) { value = now; }));
    for (int i = 0; i < 50; ++i) Tilt(0.1f);
    EXPECT_EQ(value, 15);
    bridge.ResetLandscape();
    // One tilt after the reset leads to just above 10, which shows that the value started again
    // from its middle and not from 15.
    Tilt(0.1f);
    EXPECT_LT(value, 12);
    EXPECT_GT(value, 10);

    bridge.Clear();
    EXPECT_FALSE(Gyroscope::Instance().isEnabled);
    const float last = value;
    Tilt(0.1f);
    bridge.ResetLandscape();
    EXPECT_EQ(value, last);
}

TEST(SmoothValue, MovesAtItsSpeed) {
    SmoothValue value(0, 2);
    value.SetTargetValue(10);
    // Two seconds at speed 2 lead from 0 to 4. Three seconds towards -10 then give 4 - 6 = -2, and
    // the long last step stops at the target.
    Clock::Instance().StepFrame(2);
    EXPECT_EQ(value.Value(), 4);
    value.SetTargetValue(-10);
    Clock::Instance().StepFrame(3);
    EXPECT_EQ(value.Value(), -2);
    Clock::Instance().StepFrame(100);
    EXPECT_EQ(value.Value(), -10);
    DestroySingletons();
}

TEST(SmoothValue, ArithmeticUsesTheTargetValues) {
    SmoothValue ten(3, 2), four(0, 1);
    ten.SetTargetValue(10);
    four.SetTargetValue(4);
    const std::pair<SmoothValue, float> kCases[] = {{ten + four, 14}, {ten - four, 6}, {ten * 3, 30}, {ten / 4, 2.5f}};
    for (const auto& [result, target] : kCases) {
        EXPECT_EQ(result.TargetValue(), target);
        EXPECT_EQ(result.Speed, 0);
        EXPECT_EQ(result.Value(), 0);
    }
    DestroySingletons();
}

}  // namespace
