// Whom a choice that is made for the player leaves alone, on every page that uses ships up.
#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "base/task.h"

class ShipItemData;

enum class ReasonToKeep {
    Locked,
    Favourite,
    InTeam,
    InTraining,
    NeededForFusion,
    Rare,
    CrewsAboard,
    Levels,
    Ranks,
    Skills,
    Masteries,
    Ascended,
    Blessed,
};

// His ships in the teams that he keeps, the last one that has sailed, and all defences. It waits until these are
// loaded, and his locks and favourites too. Nothing when the server does not tell them: then no choice can be made for
// him, and he has been told.
using ShipIds = std::set<uint64_t>;
Task<std::optional<ShipIds>> ShipsInTeams();

std::set<ReasonToKeep> ReasonsToKeep(const ShipItemData& ship, const ShipIds& inTeams);
int CountSpareShips();  // beyond a full team
