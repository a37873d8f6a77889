/*
 * Checks integer vectors and rectangles, above all where division rounds or has no valid result.
 */
#include "spare/tools/int_vector2.h"

#include <gtest/gtest.h>

namespace {

TEST(IntVector2, Arithmetic) {
    EXPECT_EQ(IntVector2(7, -7) / 2, IntVector2(3, -3));
    // A zero divisor gives 0 in its own component, and the quotient too large for 32 bits stays
    // INT32_MIN.
    EXPECT_EQ(IntVector2(5, 5) / IntVector2(0, 5), IntVector2(0, 1));
    EXPECT_EQ(IntVector2(INT32_MIN, 1) / -1, IntVector2(INT32_MIN, -1));
    EXPECT_EQ(3 - IntVector2(1, 2), IntVector2(2, 1));
    EXPECT_EQ(IntVector2(-5, 0).Normalize(), IntVector2(-1, 0));
    // The length is 5, and both 3 / 5 and 4 / 5 round to 0.
    EXPECT_EQ(IntVector2(3, 4).Normalize(), IntVector2(0, 0));
    EXPECT_EQ(IntVector2(3, 4).IntLength(), 5);
    EXPECT_EQ(IntVector2(3, -1).ToString(), "IntVector2(3, -1)");
}

TEST(IntRect, ExcludesItsUpperEdges) {
    const IntRect rect = IntRect::FromSize(0, 0, 4, 3);
    EXPECT_EQ(rect.Center(), IntVector2(2, 1));
    EXPECT_TRUE(rect.Contains({3, 2}));
    EXPECT_FALSE(rect.Contains({4, 0}));
    // The upper edge is excluded, so including x = 5 moves it to 6.
    EXPECT_EQ(rect.ExpandTo({5, -2}), (IntRect{0, 6, -2, 3}));
    EXPECT_EQ(rect.ExpandTo({3, 2}), rect);
}

}  // namespace
