// What is written about items: their amounts, and more where the name alone does not tell enough.
#pragma once

#include <cstdint>
#include <string>

class CommonItemData;
struct item_raw;
struct ship_info_raw;

std::string ExpCoinText(const item_raw& coin);                 // how much experience it brings, and for how many days
std::string ItemTitle(const CommonItemData& item);             // its name; of a ship's blessing shard, with the ship's
const ship_info_raw* BlessedShip(const CommonItemData& item);  // whose blessing shard it is; null for other items
bool HasRandomAmount(const CommonItemData& item);              // between p1 and p2 of its row
bool IsCrewOrRandomCrew(const CommonItemData& item);

std::string ItemAmountText(const CommonItemData& item);  // short; of a random amount, "100 - 2K"
