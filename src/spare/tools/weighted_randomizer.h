// Draws random keys with probabilities proportional to their weights.
#pragma once

#include <map>
#include <numeric>
#include <stdexcept>

#include "engine/random.h"

template <class Key>
class WeightedRandomizer {
public:
    // Keeps a reference to the caller's weights, which may change between draws.
    static WeightedRandomizer From(const std::map<Key, int>& spawnRate) { return WeightedRandomizer(spawnRate); }
    static WeightedRandomizer From(std::map<Key, int>&&) = delete;
    explicit WeightedRandomizer(const std::map<Key, int>& weights) : mWeights(weights) {}
    explicit WeightedRandomizer(std::map<Key, int>&&) = delete;

    // Keys with weight 0 are only drawn if all weights are 0.
    const Key& TakeOne() const {
        if (mWeights.empty()) throw std::logic_error("nothing to draw from");
        const int sum = std::accumulate(mWeights.begin(), mWeights.end(), 0,
                                        [](int all, const auto& entry) { return all + entry.second; });
        int roll = Random::Instance().Range(0, sum);
        for (const auto& [key, weight] : mWeights)
            if ((roll -= weight) < 0) return key;
        return mWeights.rbegin()->first;
    }

private:
    const std::map<Key, int>& mWeights;
};
