// Decides which ships can enter a level of the novices' expedition.
#pragma once

struct novice_expedition_raw;
struct ship_info_raw;

bool IsAdmitted(const ship_info_raw& ship, int shipLevel, const novice_expedition_raw& level);
