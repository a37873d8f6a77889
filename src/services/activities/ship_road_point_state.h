// Whether the player can unlock a reward in a ship road event, where rewards cost points or keys.
#pragma once

#include "base/names.h"

struct ActivityInfo;

namespace protocol {
class ShipRoadActivityInfoRewardRaw;
}

ENUM(EPointState, Locked, NotEnoughTokens, EnoughTokens, Purchased)

EPointState GetPointRewardState(const ActivityInfo& road, const protocol::ShipRoadActivityInfoRewardRaw& position);
bool IsOpenedWithKeys(const protocol::ShipRoadActivityInfoRewardRaw& position);
