// Filters a list of ships by the chosen values of a property.
#pragma once

#include "base/names.h"
#include "items/ship_item_data.h"

struct buff_info_raw;

// Buffs without an overlap type, identified by their icon.
ENUM(ShipSpecialBuffType, ContinuousHeal01 = 81, ContinuousHeal02 = 82, Burn01 = 1081, Burn02 = 1082, Detonate = 1500)

// The values of Buff are overlap types or special types, all others are indices of the filter window's entries.
enum class ShipFilterKind { Rank, Rarity, Color, Tag, Nation, Halo, Buff };

void FilterShips(ShipItemList& ships, ShipFilterKind kind, const std::vector<int>& values);  // no values keep all ships

int GetHaloKind(int attributeId);
bool CheckBuffAvailable(const buff_info_raw& buff, const std::vector<int>& values);
