// The game's only random generator: the same seed gives the same run.
#pragma once

#include <random>

#include "base/singleton.h"

class Random : public Singleton<Random> {
public:
    using State = std::mt19937;

    float Range(float least, float most) {  // includes `most`
        return least + (most - least) * static_cast<float>(state() / static_cast<double>(State::max()));
    }
    int Range(int least, int end) {  // excludes `end`
        return end <= least ? least : least + static_cast<int>(state() % static_cast<uint32_t>(end - least));
    }
    float Value() { return Range(0.0f, 1.0f); }
    void Seed(uint32_t seed) { state.seed(seed); }

    State state;
};
