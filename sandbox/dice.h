// Random numbers of the sandbox. They only depend on `state`, which is saved with the sandbox's data.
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
