// The crowd that fills the fleets: captains whom nobody plays and who are stored nowhere, but who pass for players.
// They are made from their ids, as the robots of the raids are.
#pragma once

#include <cstdint>
#include <optional>

#include "protocol/player/player.pb.h"

namespace sandbox {

class World;

uint64_t IdOfExtra(int fleetId, int band, int number);  // a band of pvp_robot_info: how strong he is
bool IsExtra(uint64_t id);
int PowerOfExtra(uint64_t id);
int StarsOfExtra(uint64_t id, int64_t day);  // that he earns for his fleet
uint32_t LastSeen(uint64_t id);              // the second at which he left; now, if he is there

std::optional<protocol::PlayerCardInfo> CardOfExtra(World& world, uint64_t id);

}  // namespace sandbox
