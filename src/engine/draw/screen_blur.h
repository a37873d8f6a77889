// A blurred image of the screen for the background of windows, created on request by the code that draws the frames.
#pragma once

#include "base/singleton.h"
#include "engine/draw/image.h"

struct ScreenBlur : Singleton<ScreenBlur> {
    bool canPostProcessNow = false;  // true if frames are drawn, so an image can be created
    bool isDirty = false;            // set it to true to request an image of the next frame
    std::shared_ptr<Image> image;
};
