// Sees to it that a ship's model is on the device. While it is downloaded, a small window tells how far that is.
#pragma once

#include <vector>

#include "base/tracked.h"

void FetchShip(int shipCfgId, Callback<void()> onThere);  // at once, if it is
void FetchShips(const std::vector<int>& shipCfgIds, Callback<void()> onThere);
