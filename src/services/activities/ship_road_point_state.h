// Whether the player can claim a position of the ship road, an event with a map of rewards.
#pragma once

#include "base/names.h"

struct ActivityInfo;

namespace protocol {
class ShipRoadActivityInfoRewardRaw;
}

ENUM(EPointState, Locked, NotEnoughTokens, EnoughTokens, Purchased)

EPointState GetPointRewardState(const ActivityInfo& road, const protocol::ShipRoadActivityInfoRewardRaw& position);
// Whether the position is opened with keys instead of points.
bool IsOpenedWithKeys(const protocol::ShipRoadActivityInfoRewardRaw& position);
