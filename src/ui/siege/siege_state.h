// What the siege's windows ask of its state. They go by the siege as it was when its map was opened; without a map, by
// the one that runs.
#pragma once

#include <map>

#include "protocol/fleet_battle/fleet_battle_types.pb.h"
#include "services/profile/own_player.h"

struct fleet_pvp_route_raw;

protocol::FleetBattleStageType StageOfSiege();  // FbstNone when there is none
int MapOfSiege();                               // a row of fleet_pvp_info, 0 when there is none
int64_t EndOfStage();                           // seconds of the server's UTC clock

// By id; none for an unknown map.
const std::map<int, fleet_pvp_route_raw*>& TowersOfMap(int mapCid);

// How many teams defend the towers of a side. Nobody sees that of those that he may attack.
bool CanCountDefenders(bool isOpponent);

enum class FleetSiegeResource { Defence, Attack, ReAttack };

struct FleetSiegeResourceInfo {
    int num = 0;  // what the player has left
    int total = 0;
};

FleetSiegeResourceInfo GetResourceNum(FleetSiegeResource resource);
