// Filters a list of ships by the chosen values of a property.
#pragma once

#include "base/names.h"
#include "items/ship_item_data.h"

struct buff_info_raw;

// Each name must equal the icon of the buff in the table buff_info.
ENUM(ShipSpecialBuffType, ContinuousHeal01 = 81, ContinuousHeal02 = 82, Burn01 = 1081, Burn02 = 1082, Detonate = 1500)

// The property by which to filter ships.
enum class ShipFilterKind { Rank, Rarity, Color, Tag, Nation, Halo, Buff };

// Keeps all ships if `values` is empty. A value is the index of an entry in the filter window, from 0. For Buff, it is
// an overlap_type, or a ShipSpecialBuffType for buffs without one.
void FilterShips(ShipItemList& ships, ShipFilterKind kind, const std::vector<int>& values);

int GetHaloKind(int attributeId);
bool CheckBuffAvailable(const buff_info_raw& buff, const std::vector<int>& values);
