// The player's id, for code that needs nothing else.
#pragma once

#include <cstdint>

uint64_t OwnPlayerId();  // 0 before the login
