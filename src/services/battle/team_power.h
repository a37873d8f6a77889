// The power of a team in a mode: that of its ships, and of its flagship's auras there.
#pragma once

#include <span>

#include "items/battle_team.h"

struct battle_npc_raw;

uint32_t PowerOfTeam(std::span<const std::shared_ptr<ShipItemData>> places, protocol::BattleModeType mode);
uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode);
float PowerOfEnemy(const battle_npc_raw& npc);  // by how much stronger or weaker her row makes her
