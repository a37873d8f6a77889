// Shows a mode's own currency for battles, such as entrance keys, first in the top bar.
#pragma once

#include <cstdint>

void ShowKeysInTopBar(int item, int64_t amount, int fullAmount);
