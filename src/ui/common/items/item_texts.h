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
bool HasRandomAmount(const CommonItemData& item);  // whether the amount is random: from p1 to p2 of the item's row
bool IsCrewOrRandomCrew(const CommonItemData& item);

std::string ItemAmountText(const CommonItemData& item);  // abbreviated; a range such as "100 - 2K" if random
