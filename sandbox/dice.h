// The sandbox's random numbers. Their state is saved, so a seed gives the same numbers in each run.
#pragma once

#include <cstdint>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Dice {
    static constexpr char kName[] = "dice";

    int Between(int least, int most);  // inclusive
    bool Chance(double probability);

    // Returns a random index, with probabilities proportional to the weights. Throws if all weights are 0.
    size_t Weighted(const std::vector<int>& weights);

    uint64_t Next();

    uint64_t state = 0;
    FIELDS(state)
};

}  // namespace sandbox
