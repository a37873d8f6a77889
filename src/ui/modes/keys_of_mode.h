// What a mode takes for its battles, such as entrance keys, stands in the top bar in front of the other resources.
#pragma once

#include <cstdint>

void ShowKeysInTopBar(int item, int64_t amount, int fullAmount);
