// Boxes with round corners and smooth edges, sharp on every screen.
#pragma once

#include "engine/ui/theme.h"

namespace ui {

void DrawFrame(DrawList& list, const Rect& place, const FrameStyle& frame);

}  // namespace ui
