/*
 * Draws a shape and, over it, an optional image, both stretched to the object's bounds. The
 * setters store the look and request a redraw; DrawContent passes it on to DrawFrame.
 */
#include "engine/ui/graph.h"

#include <algorithm>

#include "engine/ui/frame_drawing.h"
#include "engine/ui/scene_holder.h"

namespace ui {

// Defined here because the header only declares SceneHolder, and unique_ptr needs the full type to
// delete it.
Graph::Graph() = default;
Graph::~Graph() = default;

SceneHolder& Graph::Holder() {
    if (!mHolder) mHolder = std::make_unique<SceneHolder>(*this);
    return *mHolder;
}

void Graph::SetImage(std::shared_ptr<::Image> image) {
    mImage = std::move(image);
    Redraw();
}

void Graph::SetShape(Shape shape, const Color& color) {
    mShape = shape;
    // Replaces the whole style, so nothing of an earlier SetFrame remains.
    mFrame = {.top = color, .bottom = color};
    Redraw();
}

void Graph::SetFrame(const FrameStyle& frame) {
    mShape = Shape::Rect;
    mFrame = frame;
    Redraw();
}

void Graph::SetColor(const Color& color) {
    mFrame.top = mFrame.bottom = color;
    Redraw();
}

void Graph::DrawContent(DrawList& list) {
    FrameStyle frame = mFrame;
    // A box of 100 x 40 gets radius 20 and so becomes a pill; only a square gives a circle.
    if (mShape == Shape::Circle) frame.radius = std::min(Width(), Height()) / 2;
    if (mShape != Shape::None) DrawFrame(list, Bounds(), frame);
    if (mImage) list.AddImage(ImagePart(mImage), Bounds());
}

}  // namespace ui
