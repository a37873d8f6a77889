// The power of a team in a battle mode: its ships, and the auras of its flagship.
#pragma once

#include <span>

#include "items/battle_team.h"

struct battle_npc_raw;

uint32_t PowerOfTeam(std::span<const std::shared_ptr<ShipItemData>> places, protocol::BattleModeType mode);
uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode);
float PowerOfEnemy(const battle_npc_raw& npc);  // includes the enemy's factors, such as npc_factor_hp
