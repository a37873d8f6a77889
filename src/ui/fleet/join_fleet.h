// Requests to join a fleet, used by lists and by the details of a fleet.
#pragma once

#include <string>

#include "base/task.h"

// Joins the fleet directly, or sends an application if the fleet requires one. Returns false after telling the player
// about a refusal. New members get a notification from the server.
Task<bool> JoinFleet(int fleetId, std::string message);

// Opens the window for writing an application.
void WriteApplication(int fleetId);
