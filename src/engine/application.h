#pragma once

#include "base/singleton.h"

struct FrameRate : Singleton<FrameRate> {
    int target = 60;  // maximum frames per second
};

void QuitApplication();  // does the same as closing the window
