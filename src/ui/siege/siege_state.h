// The siege on the open map, or the current siege if no map is open: its stage, its map, and the defences and attacks
// that the player has left.
#pragma once

#include <map>

#include "protocol/fleet_battle/fleet_battle_types.pb.h"
#include "services/profile/own_player.h"

struct fleet_pvp_route_raw;

protocol::FleetBattleStageType StageOfSiege();  // returns FbstNone if there is no siege
int MapOfSiege();                               // returns an id in fleet_pvp_info, or 0
int64_t EndOfStage();                           // returns UTC seconds of the server

// Returns a map's towers by their ids.
const std::map<int, fleet_pvp_route_raw*>& TowersOfMap(int mapCid);

// Returns whether to show how many teams defend a side's towers. The opponent's number is secret.
bool CanCountDefenders(bool isOpponent);

enum class FleetSiegeResource { Defence, Attack, ReAttack };

struct FleetSiegeResourceInfo {
    int num = 0;  // the number that is left of `total`
    int total = 0;
};

FleetSiegeResourceInfo GetResourceNum(FleetSiegeResource resource);
