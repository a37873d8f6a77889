// The combat power of teams, calculated as in the client.
#pragma once

#include "protocol/fleet_battle/fleet_battle_defence.pb.h"
#include "protocol/raid/defence_team.pb.h"

namespace sandbox {

// Returns the power of a team, with the bonus of the flagship's auras. The captain's cups (their score in raids)
// determine a rank, which adds to the power.
uint32_t PowerOf(const protocol::PvpDefenceTeam& team, int cups, bool isRobot = false);
uint32_t PowerOf(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team, int cups);

uint32_t PowerOfAuras(const google::protobuf::RepeatedPtrField<protocol::FleetBattleTeam>& team);

}  // namespace sandbox
