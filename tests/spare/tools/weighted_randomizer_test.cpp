/*
 * Checks random draws in proportion to weights, including the cases where no weight is left.
 */
#include "spare/tools/weighted_randomizer.h"

#include <gtest/gtest.h>

namespace {

TEST(WeightedRandomizer, DrawsByWeight) {
    std::map<std::string, int> weights{{"gold", 1}, {"none", 0}, {"silver", 3}};
    // The randomizer keeps using this map, so the later changes to it take effect without a new
    // randomizer.
    const auto prizes = WeightedRandomizer<std::string>::From(weights);
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i) ++drawn[prizes.TakeOne()];
    // One part in four of 4000 draws is 1000, and the tolerance is over five standard deviations.
    EXPECT_NEAR(drawn["gold"], 1000, 150);
    EXPECT_EQ(drawn["none"], 0);
    weights = {{"copper", 0}, {"tin", 0}};
    // With all weights at zero, the last entry is drawn.
    EXPECT_EQ(prizes.TakeOne(), "tin");
    weights.clear();
    EXPECT_THROW(prizes.TakeOne(), std::logic_error);
    DestroySingletons();
}

}  // namespace
