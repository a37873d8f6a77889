// Leaves the fleet after a confirmation. Leaders can only dismiss it, when they are the last member.
#pragma once

#include "base/task.h"

bool TryShowDismissMessageBox();  // false if the fleet is not being dismissed

Task<> LeaveFleet();
