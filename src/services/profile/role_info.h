// Functions for the combat powers and other numbers in a player's role.
#pragma once

#include <cstdint>

#include "protocol/player/player.pb.h"
#include "protocol/player/player_types.pb.h"

// Returns 0 if the role has no value of this type.
uint32_t GetPower(const protocol::RoleInfo& role, protocol::PowerType type);
uint32_t GetInfo(const protocol::RoleInfo& role, protocol::RoleOtherInfoType type);

void SetPower(protocol::RoleInfo& role, protocol::PowerType type, uint32_t power);

// Whether this is a robot, which replaces a missing opponent.
inline bool IsPlayerNpc(uint64_t playerId) { return playerId < 10001; }
