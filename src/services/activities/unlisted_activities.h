// Bundles removed from the published list, which continue for the players who have bought them.
#pragma once

#include "base/task.h"

struct ActivityInfo;
class ActivityService;

// Checks whether the bought bundle still has rewards. This requires its description.
void UpdateBundleState(ActivityInfo& activity);

// Loads descriptions missing from the list. Called after the login, and by the shop after the list has changed.
Task<> LoadUnlistedActivities(ActivityService& service);
