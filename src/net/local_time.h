// Milliseconds since the program's start, by the clock that the frames step.
#pragma once

#include <cstdint>

#include "base/clock.h"

inline int64_t LocalTime() { return static_cast<int64_t>(Clock::Instance().real.Now() * 1000); }
