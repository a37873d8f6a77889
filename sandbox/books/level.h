// The captain's level, and the features that open with it.
#pragma once

#include <cstdint>

#include "protocol/player/system_function.pb.h"

namespace sandbox {

struct Player;

void AddExperience(Player& player, int64_t experience);

// A row of pre_condition, or 0 for none. Those about moments that only the client knows of always hold.
bool Holds(const Player& player, int conditionId);

void OpenFeatures(Player& player);  // whose conditions hold by now
bool IsOpen(const Player& player, int feature);
void RefuseUnlessOpen(const Player& player, protocol::SystemFunctionType feature);

}  // namespace sandbox
