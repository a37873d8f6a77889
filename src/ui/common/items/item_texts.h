// Texts about items: amounts, and details where the name alone is not enough.
#pragma once

#include <cstdint>
#include <string>

class CommonItemData;
struct item_raw;
struct ship_info_raw;

std::string ExpCoinText(const item_raw& coin);      // the additional experience and the number of days
std::string ItemTitle(const CommonItemData& item);  // the name; for a ship's blessing shard, including the ship's name
// The ship that a blessing shard is for; null for other items.
const ship_info_raw* BlessedShip(const CommonItemData& item);
bool HasRandomAmount(const CommonItemData& item);  // an amount between p1 and p2 of the item's row
bool IsCrewOrRandomCrew(const CommonItemData& item);

std::string ItemAmountText(const CommonItemData& item);  // abbreviated; a range such as "100 - 2K" for a random amount
