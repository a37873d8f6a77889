// Prices, as items with amounts. Each namespace is named after the table that contains its prices.
#pragma once

#include "items/item_list.h"

class ShipItemData;
struct campaign_level_raw;
struct crews_info_raw;

std::shared_ptr<UniversalItemData> NeedRes(const campaign_level_raw& level);  // energy that one battle costs
std::shared_ptr<UniversalItemData> MarketRefreshCost();
std::shared_ptr<UniversalItemData> ShipLvUpXpItemCost();  // price for using one logbook

namespace ship_levelup {
// Price of the ship's next level, or of the first level if the ship is null.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship);
}  // namespace ship_levelup

namespace ship_rank_info {
// Price of the ship's next rank. If the ship is null, returns the item for the first rank with the amount 0.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship);
}  // namespace ship_rank_info

namespace skill_uprade_consume {
// Price for using this many skill books; 0 without a ship.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship, int costCount);
}  // namespace skill_uprade_consume

namespace crews_level {
// Price for raising a crew or accessory to this level. Null if there is no such level.
std::shared_ptr<CommonItemData> GetPrice(int toLv, int star);
std::shared_ptr<CommonItemData> GetAccessoryPrice(int toLv, int star);
}  // namespace crews_level

std::shared_ptr<UniversalItemData> GetCrewBuyPriceItemData(int setType, int slotIndex, int star, int rarity);
std::shared_ptr<UniversalItemData> GetCrewSellPriceItemData(int setType, int slotIndex, int star, int rarity);
std::shared_ptr<UniversalItemData> GetBuyPriceItemData(const crews_info_raw& crew);
std::shared_ptr<UniversalItemData> GetSellPriceItemData(const crews_info_raw& crew);
