// The ships in the player's saved teams. The game never selects them automatically as material for upgrades.
#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "base/task.h"

using ShipIds = std::set<uint64_t>;

// Returns the ships in the saved teams of all modes, the last team used, and the presets. Waits until they are loaded;
// std::nullopt if this fails.
Task<std::optional<ShipIds>> ShipsInTeams();

void LoadKeptTeams();  // loads the teams in advance, so that ShipsInTeams is faster
