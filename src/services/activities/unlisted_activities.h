// Bundles removed from the published list, which continue for the players who have bought them.
#pragma once

#include "base/task.h"

struct ActivityInfo;
class ActivityService;

// Updates whether the bought bundle still has rewards. Its published configuration must be loaded.
void UpdateBundleState(ActivityInfo& activity);

// Loads the configurations of bundles that are no longer listed. Called after the login and after changes of the list.
Task<> LoadUnlistedActivities(ActivityService& service);
