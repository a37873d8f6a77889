// Requests to join a fleet.
#pragma once

#include <string>

#include "base/task.h"

// Joins the fleet, or sends an application if it requires one. Returns false after an error, which the player has seen.
// New members get a notification from the server.
Task<bool> JoinFleet(int fleetId, std::string message);

// Opens the window for an application.
void WriteApplication(int fleetId);
