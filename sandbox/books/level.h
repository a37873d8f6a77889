// The player's level, and the features that it opens.
#pragma once

#include <cstdint>

#include "protocol/player/system_function.pb.h"

namespace sandbox {

struct Player;

void AddExperience(Player& player, int64_t experience);

// Returns whether a row of pre_condition holds. Id 0, and conditions that only the client can check, always hold.
bool Holds(const Player& player, int conditionId);

void OpenFeatures(Player& player);
bool IsOpen(const Player& player, int feature);
void RefuseUnlessOpen(const Player& player, protocol::SystemFunctionType feature);

}  // namespace sandbox
