// Downloads a ship's model if it is missing, and shows the progress in a small window.
#pragma once

#include <vector>

#include "base/tracked.h"

void FetchShip(int shipCfgId, Callback<void()> onThere);  // calls back immediately if the model is on the device
void FetchShips(const std::vector<int>& shipCfgIds, Callback<void()> onThere);
