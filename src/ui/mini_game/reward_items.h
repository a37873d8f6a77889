// What a mini-game pays, as a list of items with their tips.
#pragma once

#include "engine/ui/list.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived);  // none for an unknown package
