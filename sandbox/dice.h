// The sandbox's luck. It is a record of the world: a seed repeats a run, over restarts too, and a refused request
// leaves the next roll as it was.
#pragma once

#include <cstdint>
#include <vector>

#include "base/names.h"

namespace sandbox {

struct Dice {
    static constexpr char kName[] = "dice";

    int Between(int least, int most);  // both included
    bool Chance(double probability);

    // An index, each as likely as its weight. Throws when all are 0.
    size_t Weighted(const std::vector<int>& weights);

    uint64_t Next();

    uint64_t state = 0;
    FIELDS(state)
};

}  // namespace sandbox
