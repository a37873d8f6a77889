// Shows the rewards of a mini-game as a list of items with tooltips.
#pragma once

#include "engine/ui/list.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived);  // empty if the package is unknown
