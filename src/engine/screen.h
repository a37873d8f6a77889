// The screen, whose size may change at any time.
#pragma once

#include <optional>

#include "base/names.h"
#include "base/singleton.h"
#include "engine/rect.h"

ENUM(ScreenOrientation, Unknown, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

class Screen : public Singleton<Screen> {
public:
    int width = 1920, height = 1080;  // pixels

    // The part without notches and round corners, in pixels from the bottom left; std::nullopt: the whole screen.
    std::optional<Rect> safeArea;

    ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;
    ScreenOrientation deviceOrientation = ScreenOrientation::Unknown;  // also Unknown while lying flat
};
