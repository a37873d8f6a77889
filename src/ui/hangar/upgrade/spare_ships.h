// Determines which ships automatic selections must not consume.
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
int CountSpareShips();  // how many more ships the player owns than a full team needs
