// Leaving the fleet, which the player has to confirm. Its leader can only dismiss it, once he is alone.
#pragma once

#include "base/task.h"

bool TryShowDismissMessageBox();  // tells that the fleet is about to end; false, and no box, when it is not

Task<> LeaveFleet();
