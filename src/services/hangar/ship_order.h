// Sort orders for lists of ships. Comparisons return a value below 0 if the first ship comes first, and 0 only for the
// same ship.
#pragma once

#include "base/names.h"
#include "items/ship_item_data.h"

ENUM(ShipsOrderType, RANK, LEVEL, RARITY, COLOR, LAST_BATTLE_TIME, NATION, FAVORITE, BLESSING, POWER, INDEX)

void SortShipItem(ShipItemList& shipList, ShipsOrderType sortType);  // does nothing for an unknown order
int SortShipsOrder(const ShipItemData& s1, const ShipItemData& s2, ShipsOrderType orderType);

// Compares rank, level, ascension, blessing, rarity, nation, colour, type, favourites, locks and age.
int DefaultSort(const ShipItemData& s1, const ShipItemData& s2);

// The comparisons sort the highest or latest first, except for nations and ids.
int CompareByShipRank(const ShipItemData& s1, const ShipItemData& s2);
int CompareByLevel(const ShipItemData& s1, const ShipItemData& s2);
int CompareByRarity(const ShipItemData& s1, const ShipItemData& s2);
int CompareByColor(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipBattleTime(const ShipItemData& s1, const ShipItemData& s2);
int CompareByNation(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipFavorite(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipBlessing(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipPower(const ShipItemData& s1, const ShipItemData& s2);
int CompareByShipCfgId(const ShipItemData& s1, const ShipItemData& s2);  // by rarity, then by type
int CompareByShipId(const ShipItemData& s1, const ShipItemData& s2);

inline constexpr auto &SortByRank = CompareByShipRank, &SortByLevel = CompareByLevel, &SortByRarity = CompareByRarity,
                      &SortByColor = CompareByColor, &SortByLastBattleTime = CompareByShipBattleTime,
                      &SortByNation = CompareByNation, &SortByFavorite = CompareByShipFavorite,
                      &SortByBlessing = CompareByShipBlessing, &SortByPower = CompareByShipPower,
                      &SortByIndex = CompareByShipCfgId;
