// The battle pass, for those who pay in its stamps.
#pragma once

#include <cstdint>

namespace sandbox {

struct Player;

// The stamps of a day go to the pass that was open on it, as long as it pays out. False when there is none.
bool AddPassPoints(Player& player, int64_t points, int64_t day);

}  // namespace sandbox
