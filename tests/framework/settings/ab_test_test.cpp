/*
 * Checks that the start of a key decides whether a switch is on.
 */
#include "framework/settings/ab_test.h"

#include <gtest/gtest.h>

TEST(ABTest, TheFirstBytesOfTheKeyChooseTheGroup) {
    ABTest& test = ABTest::Instance();
    test.Init("ABCD");
    EXPECT_TRUE(test.IsSwitchEnabled(AB_TEST_SWITCH::DISABLE_1ST_STORY));
    test.Init("BCDE");
    EXPECT_FALSE(test.IsSwitchEnabled(AB_TEST_SWITCH::DISABLE_1ST_STORY));
    // The result can be negative, not just 0 or 1.
    EXPECT_EQ(ABTest::PickABTesting("ABC\xFF"), -1);
    EXPECT_EQ(ABTest::PickABTesting("  "), 0);
    // Two characters are enough for a key, but one is refused.
    EXPECT_THROW(ABTest::PickABTesting("A"), std::invalid_argument);
    DestroySingletons();
}
