#pragma once

#include <optional>

#include "protocol/player/player.pb.h"
#include "services/siege/fleet_siege_towers.h"
#include "ui/formation/formation_model.h"

namespace ui {
class List;
}

struct SiegeTeam {
    protocol::PlayerBriefInfo player;
    ShipItemList shipList;  // null in free positions
};

// Looks for a player in both fleets of the siege.
std::optional<protocol::PlayerBriefInfo> FindMemberOfSiege(uint64_t playerId);

// Use AsInstalled for the player's own ships, and AsSent for others, whose crews the server sends.
enum class CrewsOfTeam { AsInstalled, AsSent };
ShipItemList ShipsOfTeam(const FleetBattleTeams& team, CrewsOfTeam crews);

FormationSlots SlotsOfSiegeTeam(const ShipItemList& team);
// The items of `list` must be Component_FleetSiege_ShipSlot.
void ShowSmallTeam(ui::List& list, const ShipItemList& team);
