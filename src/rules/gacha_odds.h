// The chances of a summon, for the display and the server's draws.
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

    std::array<int, kHighestRarity + 1> value{};  // by rarity; divide by `total` for a probability
    std::array<bool, kHighestRarity + 1> boosted{};
    int total = 0;
};

// A boost raises the chance of one rarity and lowers that of the lowest rarity, so the total stays the same. Only the
// first boost for a rarity applies.
RarityChances BoostedChances(const protocol::GachaInfoRaw& gacha,
                             const std::vector<const protocol::GachaActivityInfoConfig*>& boosts);

using GachaPoolShips = std::vector<const protocol::GachaPoolInfoRaw*>;

int64_t TotalWeight(const GachaPoolShips& pool);

// GetMainProb returns the featured ships' part of a rarity's chance `prob`, and GetProbWithoutMain the rest. Both
// return 0 if no ship has a weight.
float GetMainProb(uint32_t prob, const GachaPoolShips& pool);
float GetProbWithoutMain(uint32_t prob, const GachaPoolShips& pool);
