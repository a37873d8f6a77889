#include "engine/ui/graph.h"

#include <algorithm>

#include "engine/ui/frame_drawing.h"

namespace ui {

void Graph::SetShape(Shape shape, const Color& color) {
    mShape = shape;
    mFrame = {.top = color, .bottom = color};
    Redraw();
}

void Graph::SetFrame(const FrameStyle& frame) {
    mShape = Shape::rect;
    mFrame = frame;
    Redraw();
}

void Graph::SetColor(const Color& color) {
    mFrame.top = mFrame.bottom = color;
    Redraw();
}

void Graph::DrawContent(DrawList& list) {
    if (mShape == Shape::none) return;
    FrameStyle frame = mFrame;
    if (mShape == Shape::circle) frame.radius = std::min(Width(), Height()) / 2;
    DrawFrame(list, Bounds(), frame);
}

}  // namespace ui
