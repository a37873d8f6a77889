// A picture whose borders keep their size when it is stretched.
#pragma once

#include "engine/draw/draw_list.h"

namespace ui {

struct Borders {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool operator==(const Borders&) const = default;
};

struct Picture {
    ImagePart part;      // its image is null if the picture does not exist
    Vector2 size{0, 0};  // in UI units; the image may have a higher resolution
    Borders borders{};
};

void DrawPicture(DrawList& list, const Picture& picture, const Rect& place, const Color& color = {});

}  // namespace ui
