// The power of a team as it stands in its slots: that of its ships, and of its flagship's auras in a mode.
#pragma once

#include "items/battle_team.h"

uint32_t PowerOfSlots(const std::vector<FormationSlotModel>& slots, protocol::BattleModeType mode);
