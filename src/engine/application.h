#pragma once

#include "base/singleton.h"

struct FrameRate : Singleton<FrameRate> {
    int target = 60;  // maximum frames per second in a window
};

void QuitApplication();  // as if the player had closed the window
