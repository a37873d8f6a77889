// What things cost, as items. Where tables have operations of the same name, a namespace tells the table.
#pragma once

#include "items/item_list.h"

class ShipItemData;
struct campaign_level_raw;
struct crews_info_raw;

std::shared_ptr<UniversalItemData> NeedRes(const campaign_level_raw& level);  // the energy for one battle
std::shared_ptr<UniversalItemData> MarketRefreshCost();
std::shared_ptr<UniversalItemData> ShipLvUpXpItemCost();  // for one logbook

namespace ship_levelup {
// Of the ship's next level; without a ship, of the first.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship);
}  // namespace ship_levelup

namespace ship_rank_info {
// Of the ship's next rank; without a ship, none of the first rank's item.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship);
}  // namespace ship_rank_info

namespace skill_uprade_consume {
// Of using this many skill books. It is nothing when no ship is chosen.
std::shared_ptr<UniversalItemData> GetCostItem(const ShipItemData* ship, int costCount);
}  // namespace skill_uprade_consume

namespace crews_level {
// Of bringing a crew or an accessory to a level. Null for a level that does not exist.
std::shared_ptr<CommonItemData> GetPrice(int toLv, int star);
std::shared_ptr<CommonItemData> GetAccessoryPrice(int toLv, int star);
}  // namespace crews_level

std::shared_ptr<UniversalItemData> GetCrewBuyPriceItemData(int setType, int slotIndex, int star, int rarity);
std::shared_ptr<UniversalItemData> GetCrewSellPriceItemData(int setType, int slotIndex, int star, int rarity);
std::shared_ptr<UniversalItemData> GetBuyPriceItemData(const crews_info_raw& crew);
std::shared_ptr<UniversalItemData> GetSellPriceItemData(const crews_info_raw& crew);
