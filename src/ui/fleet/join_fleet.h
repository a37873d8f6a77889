// Asking to become a member, from a list or from what a fleet shows of itself.
#pragma once

#include <string>

#include "base/task.h"

// A direct join, or an application where the fleet wants one. The player is told of a refusal, which gives false. Who
// becomes a member hears so by the server's notice.
Task<bool> JoinFleet(int fleetId, std::string message);

// Has him write the application first.
void WriteApplication(int fleetId);
