/*
 * Declares the shared way to fill a list with a package's rewards.
 */
#pragma once

#include "engine/ui/list.h"

void FillRewardsOfPackage(ui::List& list, int packageId, bool isReceived);
