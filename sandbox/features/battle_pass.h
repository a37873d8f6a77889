// The battle pass, for those who pay in its stamps.
#pragma once

#include <cstdint>

namespace sandbox {

struct Player;

// Stamps that he earned from then until before then. They go to the pass that was open then, as long as it pays out.
void AddPassPoints(Player& player, int64_t points, int64_t from, int64_t to);

}  // namespace sandbox
