// The power of a team as it stands in its slots: that of its ships, and of its flagship's auras in a mode.
#pragma once

#include "items/battle_team.h"

struct battle_npc_raw;

uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode);
float PowerOfEnemy(const battle_npc_raw& npc);  // by how much stronger or weaker her row makes her
