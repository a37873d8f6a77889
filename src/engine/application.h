// The running program as a whole.
#pragma once

#include "base/singleton.h"

struct FrameRate : Singleton<FrameRate> {
    int target = 60;  // a window shows no more frames a second
};

void QuitApplication();  // as if the player had closed its window
