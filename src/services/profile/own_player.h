// Who plays, for those who need nothing else of him.
#pragma once

#include <cstdint>

uint64_t OwnPlayerId();  // 0 before the login
