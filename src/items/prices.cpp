/*
 * Builds prices as an item id paired with an amount, from table rows and SystemConfig. The prices
 * of ship levels, ship ranks, skills and crew levels each look up a row first, and they differ
 * when it is absent: the two ship tables throw through Need, skills fall back to zero coins, and
 * crew levels return null. Crew trading takes its amount from crew_price_raw and is paid in coins.
 * The UniversalItemData prices are new objects on each call, so a caller can change an amount
 * without affecting another price.
 */
#include "items/prices.h"

#include <array>

#include "base/log.h"
#include "config/campaign_level_raw.h"
#include "config/crew_price_raw.h"
#include "config/crews_info_raw.h"
#include "config/crews_level_raw.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_rank_info_raw.h"
#include "config/skill_uprade_consume_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"

namespace {

constexpr int kCoins = 2;

// Star 3 reads priceByStar[2]. A star outside 1 to 6 gives the same item with the amount 0 instead
// of reading outside the array.
std::shared_ptr<CommonItemData> PriceForStar(const crews_level_raw& row, const std::array<int, 6>& priceByStar,
                                             int star) {
    return CommonItemData::CreateCommonItemData(row.price_item, star >= 1 && star <= 6 ? priceByStar[star - 1] : 0);
}

}  // namespace

std::shared_ptr<UniversalItemData> NeedRes(const campaign_level_raw& level) {
    return std::make_shared<UniversalItemData>(level.energy_type, level.energy_cost);
}

std::shared_ptr<UniversalItemData> MarketRefreshCost() {
    return std::make_shared<UniversalItemData>(SystemConfig::MarketRefreshItemId, SystemConfig::MarketRefreshItemCount);
}

std::shared_ptr<UniversalItemData> ShipLvUpXpItemCost() {
    return std::make_shared<UniversalItemData>(SystemConfig::ShipLvUpXpItemId, SystemConfig::ShipLvUpXpItemCount);
}

std::shared_ptr<UniversalItemData> ship_levelup::GetCostItem(const ShipItemData* ship) {
    const int rank = ship ? ship->LevelRankAttribute().Rank() : 1;
    const int level = ship ? ship->LevelRankAttribute().Level() : 1;
    // The row of the current level contains the price of leaving it: a ship of rank 2 and level 15
    // pays by row (2, 15), not (2, 16).
    const ship_levelup_raw& row = Need(ship_levelup_raw::GetData(rank, level), "ship level");
    return std::make_shared<UniversalItemData>(row.upgrade_need_item, row.upgrade_need_item_num);
}

std::shared_ptr<UniversalItemData> ship_rank_info::GetCostItem(const ShipItemData* ship) {
    const ship_rank_info_raw& row =
        Need(ship_rank_info_raw::GetData(ship ? ship->LevelRankAttribute().Rank() : 1), "ship rank");
    return std::make_shared<UniversalItemData>(row.rankup_item_consume, ship ? row.rankup_item_number : 0);
}

std::shared_ptr<UniversalItemData> skill_uprade_consume::GetCostItem(const ShipItemData* ship, int costCount) {
    const skill_uprade_consume_raw* row = ship ? skill_uprade_consume_raw::GetData(ship->Rarity()) : nullptr;
    if (!row) return std::make_shared<UniversalItemData>(kCoins, 0);
    // The product is calculated in 64 bits, so a large costCount doesn't overflow an int. Three
    // books at 500 each cost 1500.
    return std::make_shared<UniversalItemData>(row->upgrade_need_item, int64_t{costCount} * row->upgrade_need_item_num);
}

// toLv is the level to reach, whereas ship_levelup::GetCostItem reads the row of the level that
// the ship has now.
std::shared_ptr<CommonItemData> crews_level::GetPrice(int toLv, int star) {
    const crews_level_raw* row = crews_level_raw::GetData(toLv);
    if (!row) return nullptr;
    // PriceForStar selects by position, so the columns must stay in the order of the stars.
    return PriceForStar(
        *row,
        {row->star1_price, row->star2_price, row->star3_price, row->star4_price, row->star5_price, row->star6_price},
        star);
}

// Reads the same row and pays with the same price_item as GetPrice; only the amounts have their
// own columns.
std::shared_ptr<CommonItemData> crews_level::GetAccessoryPrice(int toLv, int star) {
    const crews_level_raw* row = crews_level_raw::GetData(toLv);
    if (!row) return nullptr;
    return PriceForStar(*row,
                        {row->accessory_star1_price, row->accessory_star2_price, row->accessory_star3_price,
                         row->accessory_star4_price, row->accessory_star5_price, row->accessory_star6_price},
                        star);
}

std::shared_ptr<UniversalItemData> GetCrewBuyPriceItemData(int setType, int slotIndex, int star, int rarity) {
    return std::make_shared<UniversalItemData>(kCoins,
                                               crew_price_raw::CalculateCrewBuyPrice(setType, slotIndex, star, rarity));
}

std::shared_ptr<UniversalItemData> GetCrewSellPriceItemData(int setType, int slotIndex, int star, int rarity) {
    return std::make_shared<UniversalItemData>(
        kCoins, crew_price_raw::CalculateCrewSellPrice(setType, slotIndex, star, rarity));
}

std::shared_ptr<UniversalItemData> GetBuyPriceItemData(const crews_info_raw& crew) {
    return GetCrewBuyPriceItemData(crew.set_type, crew.slot, crew.star, crew.rarity);
}

std::shared_ptr<UniversalItemData> GetSellPriceItemData(const crews_info_raw& crew) {
    return GetCrewSellPriceItemData(crew.set_type, crew.slot, crew.star, crew.rarity);
}
