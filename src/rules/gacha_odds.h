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

    std::array<int, kHighestRarity + 1> value{};  // by rarity, in the units of the published chances
    std::array<bool, kHighestRarity + 1> boosted{};
    int total = 0;
};

// A boost for one rarity is subtracted from the lowest one, so the total stays the same. If there are two boosts for a
// rarity, only the first applies.
RarityChances BoostedChances(const protocol::GachaInfoRaw& gacha,
                             const std::vector<const protocol::GachaActivityInfoConfig*>& boosts);

using GachaPoolShips = std::vector<const protocol::GachaPoolInfoRaw*>;

int64_t TotalWeight(const GachaPoolShips& pool);

// Returns the part of a rarity's chance that its featured ships have, or 0 if no ship has a weight.
float GetMainProb(uint32_t prob, const GachaPoolShips& pool);
float GetProbWithoutMain(uint32_t prob, const GachaPoolShips& pool);
