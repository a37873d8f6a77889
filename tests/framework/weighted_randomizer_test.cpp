/*
 * Draws often enough to compare the frequencies with the weights, and tries lists without any
 * weight or entry.
 */
#include "framework/weighted_randomizer.h"

#include <gtest/gtest.h>

namespace {

TEST(WeightedRandomizer, DrawsByWeight) {
    const WeightedRandomizer<std::string> prizes({{"gold", 1}, {"none", 0}, {"silver", 3}});
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[prizes.TakeOne()];
    // Gold has 1 of 4 parts, so about 1000 of 4000 draws.
    EXPECT_NEAR(drawn["gold"], 1000, 150);
    EXPECT_EQ(drawn["none"], 0);
    EXPECT_EQ(WeightedRandomizer<int>({{1, 0}, {2, 0}}).TakeOne(), 2);
    EXPECT_THROW(WeightedRandomizer<int>({}).TakeOne(), std::logic_error);
    DestroySingletons();
}

}  // namespace
