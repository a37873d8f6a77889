// Which flags a ship may fly.
#pragma once

struct ship_flag_raw;
struct ship_info_raw;

inline constexpr int kFlagSlots = 3;

// Slots count from 0. A flag that names a ship fits her, whatever else it asks for.
bool FlagFits(const ship_flag_raw& flag, const ship_info_raw& ship, int slot);
