#pragma once

#include <cstdint>
#include <string>

class CommonItemData;
struct item_raw;
struct ship_info_raw;

std::string ExpCoinText(const item_raw& coin);      // the additional experience and the duration in days
std::string ItemTitle(const CommonItemData& item);  // includes the ship's name for a blessing shard
// Returns null if the item is no blessing shard.
const ship_info_raw* BlessedShip(const CommonItemData& item);
// Whether the amount is random: between the values in the columns p1 and p2 of the item's row.
bool HasRandomAmount(const CommonItemData& item);
bool IsCrewOrRandomCrew(const CommonItemData& item);

std::string ItemAmountText(const CommonItemData& item);  // abbreviated; a range such as "100 - 2K" if random
