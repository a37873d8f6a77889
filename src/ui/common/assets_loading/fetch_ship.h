// Downloads a ship's model if it is missing.
#pragma once

#include <vector>

#include "base/tracked.h"

void FetchShip(int shipCfgId, Callback<void()> onThere);  // calls back immediately if the model exists
void FetchShips(const std::vector<int>& shipCfgIds, Callback<void()> onThere);
