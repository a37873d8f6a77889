// Lets the player leave the fleet. The leader can only dismiss it, as its last member.
#pragma once

#include "base/task.h"

bool TryShowDismissMessageBox();  // if the fleet is being dismissed, tells the player and returns true

Task<> LeaveFleet();
