// Lets the player leave the fleet, or dismiss it if they are the leader and the only member.
#pragma once

#include "base/task.h"

bool TryShowDismissMessageBox();  // if the fleet is being dismissed, tells the player and returns true

Task<> LeaveFleet();
