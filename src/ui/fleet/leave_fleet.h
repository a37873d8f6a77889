// Leaving the fleet, which the player has to confirm. Its leader can only dismiss it, once he is alone.
#pragma once

#include "base/task.h"

Task<> LeaveFleet();
