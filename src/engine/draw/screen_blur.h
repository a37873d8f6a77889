// A blurred picture of what was on the screen, for windows to stand on. Whoever draws the frames takes it when it is
// asked for; where nothing is drawn there is none.
#pragma once

#include "base/singleton.h"
#include "engine/draw/image.h"

struct ScreenBlur : Singleton<ScreenBlur> {
    bool canPostProcessNow = false;  // frames are drawn
    bool isDirty = false;            // the next frame is wanted
    std::shared_ptr<Image> image;
};
