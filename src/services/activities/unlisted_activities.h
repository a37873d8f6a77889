// Bundles that have left the published list go on for the players who have bought them.
#pragma once

#include "base/task.h"

struct ActivityInfo;
class ActivityService;

// Whether what he has bought still pays out. It takes the bundle's description.
void UpdateBundleState(ActivityInfo& activity);

// Loads the descriptions that the list lacks: after the login, and for the shop when a newer list has come since.
Task<> LoadUnlistedActivities(ActivityService& service);
