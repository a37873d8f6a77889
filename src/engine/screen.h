// The size of what the player sees, in pixels. It may change while the client runs.
#pragma once

#include "base/singleton.h"

class Screen : public Singleton<Screen> {
public:
    int width = 1920, height = 1080;
};
