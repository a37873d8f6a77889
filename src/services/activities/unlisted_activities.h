// Bundles removed from the published list, which continue for the players who have bought them.
#pragma once

#include "base/task.h"

struct ActivityInfo;
class ActivityService;

// Updates isRechargeShopBundleActive. Call it after loading the configuration of the bundle.
void UpdateBundleState(ActivityInfo& activity);

// Loads the configurations of the player's activities that ActivityBackstageData does not contain yet.
Task<> LoadUnlistedActivities(ActivityService& service);
