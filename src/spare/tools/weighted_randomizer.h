// Draws a key at random, as often as its weight says.
#pragma once

#include <map>
#include <numeric>
#include <stdexcept>

#include "engine/random.h"

template <class Key>
class WeightedRandomizer {
public:
    // The weights stay the caller's, who may change them between two draws.
    static WeightedRandomizer From(const std::map<Key, int>& spawnRate) { return WeightedRandomizer(spawnRate); }
    static WeightedRandomizer From(std::map<Key, int>&&) = delete;
    explicit WeightedRandomizer(const std::map<Key, int>& weights) : mWeights(weights) {}
    explicit WeightedRandomizer(std::map<Key, int>&&) = delete;

    // A key without weight is drawn only when none has any.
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
