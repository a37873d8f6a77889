// Shows the rewards of a mini-game as items with tooltips.
#pragma once

#include "engine/ui/list.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived);  // an unknown package shows nothing
