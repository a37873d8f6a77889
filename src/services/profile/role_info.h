// The counters that a player's role carries in lists, and how to tell computer-made players from real ones.
#pragma once

#include <cstdint>

#include "protocol/player/player.pb.h"
#include "protocol/player/player_types.pb.h"

// 0 for what the list does not reach.
uint32_t GetPower(const protocol::RoleInfo& role, protocol::PowerType type);
uint32_t GetInfo(const protocol::RoleInfo& role, protocol::RoleOtherInfoType type);

// The list has an entry for each type afterwards.
void SetPower(protocol::RoleInfo& role, protocol::PowerType type, uint32_t power);

// Robots stand in for opponents that are missing.
inline bool IsPlayerNpc(uint64_t playerId) { return playerId < 10001; }
