// Decides which flags a ship can use.
#pragma once

struct ship_flag_raw;
struct ship_info_raw;

inline constexpr int kFlagSlots = 3;

// Slots start at 0. If the flag belongs to one specific ship, its limits for nations, ship types and colours are
// ignored.
bool FlagFits(const ship_flag_raw& flag, const ship_info_raw& ship, int slot);
