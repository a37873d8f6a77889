/*
 * Applies boosts to the chances of the rarities, and splits one rarity's chance between featured
 * and other ships by weight.
 */
#include "rules/gacha_odds.h"

#include <algorithm>

#include "protocol/operator_data/gacha_event_config.pb.h"
#include "protocol/operator_data/gacha_pool_config.pb.h"

namespace {

// The total weight must not be 0, because it is the divisor; both callers check the weights first.
float FeaturedShare(const GachaPoolShips& pool) {
    float share = 0;
    for (const auto* ship : pool)
        if (ship->is_main() != 0) share += static_cast<float>(ship->weight()) / static_cast<float>(TotalWeight(pool));
    return share;
}

}  // namespace

RarityChances BoostedChances(const protocol::GachaInfoRaw& gacha,
                             const std::vector<const protocol::GachaActivityInfoConfig*>& boosts) {
    RarityChances chances;
    int extra = 0;
    for (const auto& row : gacha.raritys()) {
        // A higher rarity would index past the arrays. Its chance isn't part of the total either.
        if (row.rarity() > RarityChances::kHighestRarity) continue;
        // A boost with multiple 0 is passed over, so a later one for the same rarity can still
        // apply.
        const auto boost = std::ranges::find_if(
            boosts, [&](const auto* one) { return one->rarity() == row.rarity() && one->multiple() != 0; });
        const int multiple = boost == boosts.end() ? 1 : static_cast<int>((*boost)->multiple());
        const int prob = static_cast<int>(row.prob());
        chances.boosted[row.rarity()] = multiple != 1;
        chances.value[row.rarity()] += multiple * prob;
        extra += (multiple - 1) * prob;
        chances.total += prob;
    }
    const auto lowest = std::ranges::find_if(chances.value, [](int value) { return value > 0; });
    // With chances of 80, 15 and 5 and the last one doubled, extra is 5: the values become 75, 15
    // and 10, and the total stays 100. Rarities without a chance can't be the lowest.
    if (lowest != chances.value.end()) *lowest -= extra;
    return chances;
}

int64_t TotalWeight(const GachaPoolShips& pool) {
    int64_t sum = 0;
    for (const auto* ship : pool) sum += ship->weight();
    return sum;
}

float GetMainProb(uint32_t prob, const GachaPoolShips& pool) {
    return TotalWeight(pool) == 0 ? 0 : FeaturedShare(pool) * static_cast<float>(prob);
}

float GetProbWithoutMain(uint32_t prob, const GachaPoolShips& pool) {
    // Don't rely on FeaturedShare(), which may differ slightly from 1 because of rounding.
    const bool hasOthers = std::ranges::any_of(pool, [](auto* ship) { return !ship->is_main() && ship->weight() > 0; });
    // With weights of 30 featured and 10 other, a prob of 200 splits into 150 and 50.
    return hasOthers ? (1 - FeaturedShare(pool)) * static_cast<float>(prob) : 0;
}
