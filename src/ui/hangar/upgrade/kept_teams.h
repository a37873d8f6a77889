// The ships of all teams that the player keeps. No choice that is made for him takes them, and whoever picks one of
// them himself is asked.
#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "base/task.h"

using ShipIds = std::set<uint64_t>;

// Those of his saved teams in all modes, the last one that he has put together, and his presets. It waits until these
// are loaded, and also his locks, his favourites and who defends in the siege. Nothing when the server does not tell
// them all.
Task<std::optional<ShipIds>> ShipsInTeams();

void LoadKeptTeams();  // all at once; asked for where he will pick ships, it spares him the wait at the first
