// The sandbox's random numbers. Their state is saved with the world: a seed gives the same numbers in each run, even
// after restarts, and a refused request does not affect the next number.
#pragma once

#include <cstdint>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Dice {
    static constexpr char kName[] = "dice";

    int Between(int least, int most);  // inclusive
    bool Chance(double probability);

    // Returns an index with a probability proportional to its weight. Throws if all weights are 0.
    size_t Weighted(const std::vector<int>& weights);

    uint64_t Next();

    uint64_t state = 0;
    FIELDS(state)
};

}  // namespace sandbox
