// Extras: simulated captains who fill the fleets. They are not stored, but generated from their ids.
#pragma once

#include <cstdint>
#include <optional>

#include "protocol/player/player.pb.h"

namespace sandbox {

class World;

uint64_t IdOfExtra(int fleetId, int band, int number);  // `band`: id in pvp_robot_info, sets the captain's strength
bool IsExtra(uint64_t id);
int PowerOfExtra(uint64_t id);
int StarsOfExtra(uint64_t id, int64_t day);  // earned for the fleet on this day
uint32_t LastSeen(uint64_t id);              // in seconds; the current time if the extra is online

std::optional<protocol::PlayerCardInfo> CardOfExtra(World& world, uint64_t id);

}  // namespace sandbox
