// Whether the player can unlock a reward on the map of the ship road. In this event, rewards cost points or keys.
#pragma once

#include "base/names.h"

struct ActivityInfo;

namespace protocol {
class ShipRoadActivityInfoRewardRaw;
}

ENUM(EPointState, Locked, NotEnoughTokens, EnoughTokens, Purchased)

EPointState GetPointRewardState(const ActivityInfo& road, const protocol::ShipRoadActivityInfoRewardRaw& position);
// Whether this reward costs keys instead of points.
bool IsOpenedWithKeys(const protocol::ShipRoadActivityInfoRewardRaw& position);
