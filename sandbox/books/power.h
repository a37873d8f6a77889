// The combat power of teams, reckoned from ships and crews as their captains' clients would.
#pragma once

#include "protocol/fleet_battle/fleet_battle_defence.pb.h"
#include "protocol/raid/defence_team.pb.h"

namespace sandbox {

// Of captains whom nobody plays: of the ships, and of what the flagship's auras add. The captain's rank in raids
// follows from his cups.
uint32_t PowerOf(const protocol::PvpDefenceTeam& team, int cups, bool isRobot = false);
uint32_t PowerOf(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team, int cups);

// What the flagship's auras add, alone.
uint32_t PowerOfAuras(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team);

}  // namespace sandbox
