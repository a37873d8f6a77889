// What a battle on a floor costs: one price until the floor is won, another afterwards.
#pragma once

#include <memory>

class UniversalItemData;
struct doomtower_level_raw;

std::shared_ptr<UniversalItemData> EnergyOfFloor(const doomtower_level_raw& level);  // null when it is free
bool TellIfFloorCostsTooMuch(const doomtower_level_raw& level);
