/*
 * Declares the lookups for a floor's name and its boss's ship.
 */
#pragma once

#include <string>

struct doomtower_level_raw;
struct ship_info_raw;

std::string NameOfFloor(const doomtower_level_raw& level);
const ship_info_raw& BossShipOf(const doomtower_level_raw& level);
