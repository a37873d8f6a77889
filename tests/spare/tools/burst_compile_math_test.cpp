/*
 * Compares the rotation with the engine's own, within rounding, and fixes the result for NaN.
 */
#include "spare/tools/burst_compile_math.h"

#include <gtest/gtest.h>

TEST(BurstCompileMath, RotatesLikeTheEngineAndClampsNaN) {
    const Quaternion turn = FromEuler({20, 70, -35});
    const Vector3 way(1, 2, 3);
    EXPECT_LT(glm::distance(BurstCompileMath::mul(turn, way), turn * way), 1e-5);
    // NaN ends at the upper bound instead of passing through.
    EXPECT_EQ(BurstCompileMath::clamp(NAN, 1, 2), 2);
}
