// The cost of a battle on a floor, which changes after the first victory.
#pragma once

#include <memory>

class UniversalItemData;
struct doomtower_level_raw;

std::shared_ptr<UniversalItemData> EnergyOfFloor(const doomtower_level_raw& level);  // null if the battle is free
bool TellIfFloorCostsTooMuch(const doomtower_level_raw& level);
