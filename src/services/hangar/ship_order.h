// The orders in which lists show ships. A comparison is below 0 when the first ship goes first, and 0 only for the same
// ship: all end in DefaultSort.
#pragma once

#include "base/names.h"
#include "items/ship_item_data.h"

ENUM(ShipsOrderType, RANK, LEVEL, RARITY, COLOR, LAST_BATTLE_TIME, NATION, FAVORITE, BLESSING, POWER, INDEX)

void SortShipItem(ShipItemList& shipList, ShipsOrderType sortType);  // leaves it as it is for an unknown order
int SortShipsOrder(const ShipItemData& s1, const ShipItemData& s2, ShipsOrderType orderType);

// The most developed first; then by kind, favourites and locked ones before their twins, and the older first.
int DefaultSort(const ShipItemData& s1, const ShipItemData& s2);

// The highest or latest first, but nations and ids from the lowest.
int CompareByShipRank(const ShipItemData& s1, const ShipItemData& s2);
int CompareByLevel(const ShipItemData& s1, const ShipItemData& s2);
int CompareByRarity(const ShipItemData& s1, const ShipItemData& s2);
int CompareByColor(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipBattleTime(const ShipItemData& s1, const ShipItemData& s2);
int CompareByNation(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipFavorite(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipBlessing(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipPower(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipCfgId(const ShipItemData& s1, const ShipItemData& s2);  // by rarity, then by kind
int CompareByShipId(const ShipItemData& s1, const ShipItemData& s2);

// The same by the names of the orders.
inline constexpr auto &SortByRank = CompareByShipRank, &SortByLevel = CompareByLevel, &SortByRarity = CompareByRarity,
                      &SortByColor = CompareByColor, &SortByLastBattleTime = CompareByShipBattleTime,
                      &SortByNation = CompareByNation, &SortByFavorite = CompareByShipFavorite,
                      &SortByBlessing = CompareByShipBlessing, &SortByPower = CompareByShipPower,
                      &SortByIndex = CompareByShipCfgId;
