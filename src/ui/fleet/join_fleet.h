#pragma once

#include <string>

#include "base/task.h"

// Joins the fleet, or sends an application if it requires one. Returns false after an error, which the player has seen.
Task<bool> JoinFleet(int fleetId, std::string message);

void WriteApplication(int fleetId);
