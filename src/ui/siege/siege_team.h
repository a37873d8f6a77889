// A team in a siege: the player, and the ships in their positions.
#pragma once

#include <optional>

#include "protocol/player/player.pb.h"
#include "services/siege/fleet_siege_towers.h"
#include "ui/formation/formation_model.h"

namespace ui {
class List;
}

struct SiegeTeam {
    protocol::PlayerBriefInfo player;  // without a name if unknown
    ShipItemList shipList;             // one entry per position, null if free
};

// Finds the player, or a member of a matched fleet. Returns std::nullopt for others.
std::optional<protocol::PlayerBriefInfo> FindMemberOfSiege(uint64_t playerId);

// Source of a team's crews: the player's own ships have them installed; for others, the server sends them.
enum class CrewsOfTeam { AsInstalled, AsSent };
ShipItemList ShipsOfTeam(const FleetBattleTeams& team, CrewsOfTeam crews);

FormationSlots SlotsOfSiegeTeam(const ShipItemList& team);
void ShowSmallTeam(ui::List& list, const ShipItemList& team);  // a list of Component_FleetSiege_ShipSlot
