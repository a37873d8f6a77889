// The windows of a mode that closes send the player out.
#pragma once

#include <cstdint>
#include <string>

#include "base/tracked.h"

class WhileShown;

// A box says so when the time is over, and leaves when he confirms. Anew for each level that the window shows.
void LeaveWhenOver(WhileShown& window, int64_t secondsLeft, const std::string& textId, const Callback<void()>& leave);
