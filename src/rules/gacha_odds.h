// The chances of a summon, as the player reads them and as the server draws by them.
#pragma once

#include <array>
#include <cstdint>
#include <vector>

namespace protocol {
class GachaActivityInfoConfig;
class GachaInfoRaw;
class GachaPoolInfoRaw;
}  // namespace protocol

struct RarityChances {
    static constexpr int kHighestRarity = 6;

    std::array<int, kHighestRarity + 1> value{};  // by rarity, in the units of the published chances
    std::array<bool, kHighestRarity + 1> boosted{};
    int total = 0;
};

// What a boost adds to a rarity is taken from the lowest one, so the total stays. Of two for one rarity the first
// holds.
RarityChances BoostedChances(const protocol::GachaInfoRaw& gacha,
                             const std::vector<const protocol::GachaActivityInfoConfig*>& boosts);

using GachaPoolShips = std::vector<const protocol::GachaPoolInfoRaw*>;

int64_t TotalWeight(const GachaPoolShips& pool);

// The share of a rarity's chance that falls to its featured ships, and to the others. Both are 0 without weights.
float GetMainProb(uint32_t prob, const GachaPoolShips& pool);
float GetProbWithoutMain(uint32_t prob, const GachaPoolShips& pool);
