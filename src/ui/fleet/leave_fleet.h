// Lets the player leave the fleet, after a confirmation. The leader can only dismiss it, as its last member.
#pragma once

#include "base/task.h"

bool TryShowDismissMessageBox();  // returns false if the fleet is not being dismissed

Task<> LeaveFleet();
