// Determines which ships an automatic selection must not use, on every page that consumes ships.
#pragma once

#include <set>

#include "ui/hangar/upgrade/kept_teams.h"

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

std::set<ReasonToKeep> ReasonsToKeep(const ShipItemData& ship, const ShipIds& inTeams);
int CountSpareShips();  // number of ships that the player owns beyond a full team
