#include "sandbox/dice.h"

#include <numeric>
#include <stdexcept>

namespace sandbox {

// SplitMix64, whose whole state is one number.
uint64_t Dice::Next() {
    uint64_t bits = state += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

int Dice::Between(int least, int most) {
    if (most <= least) return least;
    return least + static_cast<int>(Next() % static_cast<uint64_t>(int64_t{most} - least + 1));
}

bool Dice::Chance(double probability) { return static_cast<double>(Next() >> 11) * 0x1p-53 < probability; }

size_t Dice::Weighted(const std::vector<int>& weights) {
    const int total = std::accumulate(weights.begin(), weights.end(), 0);
    if (total <= 0) throw std::logic_error("the dice have nothing to choose from");
    size_t index = 0;
    for (int roll = Between(1, total); roll > weights[index]; ++index) roll -= weights[index];
    return index;
}

}  // namespace sandbox
