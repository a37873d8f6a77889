// The running program as a whole.
#pragma once

#include "base/singleton.h"

struct FrameRate : Singleton<FrameRate> {
    int target = 60;  // maximum number of frames per second in a window
};

void QuitApplication();  // ends the program, as if the player had closed the window
