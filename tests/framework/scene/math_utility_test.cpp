/*
 * Checks angle wrapping, the intersection of a line with a plane, and random parts with a fixed
 * sum.
 */
#include "framework/scene/math_utility.h"

#include <gtest/gtest.h>

#include "base/singleton.h"

TEST(MathUtility, AnglesIntersectionsAndRandomParts) {
    EXPECT_NEAR(MathUtility::ToEulerAnglesLimitIn180(FromEuler({0, 270, 0})).y, -90, 1e-3);
    // Falling from y = 5 to the plane at y = 1 takes 4/3 of the direction, which moves z to 4.
    const Vector3 met = MathUtility::GetIntersectWithLineAndPlane({1, 5, 0}, {0, -3, 3}, kUp, {0, 1, 0});
    EXPECT_NEAR(glm::distance(met, Vector3(1, 1, 4)), 0, 1e-5);

    const auto parts = MathUtility::FixedSumRandomNumbers(100, 4);
    ASSERT_EQ(parts.size(), 4u);
    EXPECT_NEAR(parts[0] + parts[1] + parts[2] + parts[3], 100, 1e-3);
    EXPECT_EQ(MathUtility::FixedSumRandomNumbers(7, 1), std::vector{7.0f});
    DestroySingletons();
}
