/*
 * Picks random ships for one summoning pool, working on its own copy of the published tables. Draw
 * rolls a rarity and passes it to DrawOfRarity, which chooses a pool of ships and passes that to
 * DrawFromPool, which chooses the ship; callers can also enter at the second or third step. Boosts
 * influence both the rarity and the ship, so they must be added before drawing. Unusable
 * configuration is refused instead of yielding a ship.
 */
#include "sandbox/features/gacha/draws.h"

#include "sandbox/handlers.h"
#include "sandbox/published.h"

namespace sandbox {

GachaDraws::GachaDraws(Dice& dice, int gachaId)
    : mDice(dice), mPublished(Published().Record<protocol::ResidentConfig>("resident_config")) {
    const auto& all = mPublished.gacha_info_raws();
    const auto found = std::ranges::find(all, static_cast<uint32_t>(gachaId), &protocol::GachaInfoRaw::id);
    if (found == all.end()) Refuse(protocol::RcGachaCfg, "there is no pool {}", gachaId);
    mGacha = *found;
}

void GachaDraws::Boost(const protocol::GachaActivityConfig& boost) {
    for (const auto& row : boost.datas())
        if (row.gacha_id() == mGacha.id()) mBoosts.push_back(row);
}

// The pointers lead into mPublished, so they must not outlive this object.
GachaPoolShips GachaDraws::ShipsOfPool(uint32_t poolId) const {
    GachaPoolShips ships;
    for (const auto& ship : mPublished.gacha_pool_info_raws())
        if (ship.pool_id() == poolId) ships.push_back(&ship);
    return ships;
}

GachaPoolShips GachaDraws::CertainShips() const {
    GachaPoolShips certain;
    for (const auto& rarity : mGacha.raritys())
        for (const auto* ship : ShipsOfPool(rarity.gacha_pool_id()))
            if (ship->certain_count() != 0) certain.push_back(ship);
    return certain;
}

uint32_t GachaDraws::Draw() {
    std::vector<const protocol::GachaActivityInfoConfig*> boosts;
    for (const auto& boost : mBoosts) boosts.push_back(&boost);
    const RarityChances chances = BoostedChances(mGacha, boosts);
    if (chances.total <= 0 || std::ranges::min(chances.value) < 0)
        Refuse(protocol::RcGachaRarity, "the chances of pool {} make no sense", mGacha.id());
    // The index that the dice return is itself the rarity, since chances are stored by rarity.
    return DrawOfRarity(mDice.Weighted({chances.value.begin(), chances.value.end()}));
}

uint32_t GachaDraws::DrawOfRarity(uint32_t rarity) {
    std::vector<int> weights;
    // Other rarities get weight 0 instead of being left out, so that the drawn index still fits
    // raritys().
    for (const auto& row : mGacha.raritys()) weights.push_back(row.rarity() == rarity ? row.prob() : 0);
    if (std::ranges::count(weights, 0) == std::ssize(weights))
        Refuse(protocol::RcGachaRarity, "pool {} has no rarity {}", mGacha.id(), rarity);
    return DrawFromPool(mGacha.raritys(mDice.Weighted(weights)).gacha_pool_id());
}

// Activities set the probabilities of some ships (boosts); the others share the rest.
uint32_t GachaDraws::DrawFromPool(uint32_t poolId) {
    GachaPoolShips ships = ShipsOfPool(poolId);
    int roll = mDice.Between(0, 99);
    for (const auto& boost : mBoosts) {
        const auto ship = std::ranges::find(ships, boost.ship_id(), &protocol::GachaPoolInfoRaw::ship_id);
        if (ship == ships.end() || boost.probability() == 0) continue;
        // Boosts take consecutive slices of the 100 values: with 30 and 20, a roll of 45 becomes
        // 15, then -5, and the second ship wins. Rolls from 50 go to the rest.
        roll -= static_cast<int>(boost.probability());
        if (roll < 0 || ships.size() == 1) return boost.ship_id();
        // Without this, a boosted ship that lost its roll could still be drawn by weight below.
        ships.erase(ship);
    }
    if (TotalWeight(ships) == 0) Refuse(protocol::RcGachaPool, "there is no ship in {}", poolId);
    std::vector<int> weights;
    for (const auto* ship : ships) weights.push_back(static_cast<int>(ship->weight()));
    return ships[mDice.Weighted(weights)]->ship_id();
}

}  // namespace sandbox
