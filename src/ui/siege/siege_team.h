// The teams of a siege as its windows show them: whose they are, and their ships in their places.
#pragma once

#include <optional>

#include "protocol/player/player.pb.h"
#include "services/siege/fleet_siege_towers.h"
#include "ui/formation/formation_model.h"

namespace ui {
class List;
}

struct SiegeTeam {
    protocol::PlayerBriefInfo player;  // without a name when nothing is known of him
    ShipItemList shipList;             // a place for each position, and a null in those that are free
};

// Of the player himself, or of a member of either fleet as it was matched.
std::optional<protocol::PlayerBriefInfo> FindMemberOfSiege(uint64_t playerId);

enum class CrewsOfTeam { AsInstalled, AsSent };  // the player's own ships know their crews; others bring them
ShipItemList ShipsOfTeam(const FleetBattleTeams& team, CrewsOfTeam crews);

FormationSlots SlotsOfSiegeTeam(const ShipItemList& team);
void ShowSmallTeam(ui::List& list, const ShipItemList& team);  // of Component_FleetSiege_ShipSlot
