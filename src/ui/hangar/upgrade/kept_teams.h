// The ships of all teams that the player has saved. Automatic selections skip them, and selecting one manually requires
// a confirmation.
#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "base/task.h"

using ShipIds = std::set<uint64_t>;

// Includes the saved teams of all modes, the last team used, and the presets. Waits until these are loaded, and also
// the locks, favourites and the siege's defence teams. Returns std::nullopt if the server does not provide them all.
Task<std::optional<ShipIds>> ShipsInTeams();

void LoadKeptTeams();  // loads all teams at once; call it early to avoid a delay at the first selection
