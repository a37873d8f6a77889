// The siege's state for its windows. While a map is open, this is the siege with which it was opened, otherwise the
// current one.
#pragma once

#include <map>

#include "protocol/fleet_battle/fleet_battle_types.pb.h"
#include "services/profile/own_player.h"

struct fleet_pvp_route_raw;

protocol::FleetBattleStageType StageOfSiege();  // FbstNone if there is none
int MapOfSiege();                               // id in fleet_pvp_info, or 0
int64_t EndOfStage();                           // UTC seconds of the server

// Returns the towers of a map by their ids. Empty for an unknown map.
const std::map<int, fleet_pvp_route_raw*>& TowersOfMap(int mapCid);

// Whether the number of teams defending a side's towers is visible. It is hidden for the opponent.
bool CanCountDefenders(bool isOpponent);

enum class FleetSiegeResource { Defence, Attack, ReAttack };

struct FleetSiegeResourceInfo {
    int num = 0;  // how many the player has left
    int total = 0;
};

FleetSiegeResourceInfo GetResourceNum(FleetSiegeResource resource);
