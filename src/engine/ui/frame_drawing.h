// Draws boxes with round corners and smooth edges.
#pragma once

#include "engine/ui/theme.h"

namespace ui {

void DrawFrame(DrawList& list, const Rect& place, const FrameStyle& frame);

}  // namespace ui
