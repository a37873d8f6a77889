// Which ships a level of the novices' expedition admits. The player reads of it, and the server sees to it.
#pragma once

struct novice_expedition_raw;
struct ship_info_raw;

bool IsAdmitted(const ship_info_raw& ship, int shipLevel, const novice_expedition_raw& level);
