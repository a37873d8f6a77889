// Whom a choice that is made for the player leaves alone, on every page that uses ships up.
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
int CountSpareShips();  // beyond a full team
