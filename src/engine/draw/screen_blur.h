// A blurred image of the screen, used as the background of windows. The code that draws the frames creates it on
// request; if nothing is drawn, there is none.
#pragma once

#include "base/singleton.h"
#include "engine/draw/image.h"

struct ScreenBlur : Singleton<ScreenBlur> {
    bool canPostProcessNow = false;  // true if frames are drawn, so that an image can be created
    bool isDirty = false;            // set it to true to request an image of the next frame
    std::shared_ptr<Image> image;
};
