// A blurred image of the screen for the background of windows.
#pragma once

#include "base/singleton.h"
#include "engine/draw/image.h"

struct ScreenBlur : Singleton<ScreenBlur> {
    bool canPostProcessNow = false;  // false if the program runs without drawing frames
    bool isDirty = false;            // set it to request an image of the next frame
    std::shared_ptr<Image> image;
};
