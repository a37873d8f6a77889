// Draws a rectangle, a circle, or a frame from theme.xml. Without a shape, it is an invisible touch area.
#pragma once

#include "engine/ui/object.h"
#include "engine/ui/theme.h"

namespace ui {

class SceneHolder;

ENUM(Shape, None, Rect, Circle)

class Graph : public Object {
public:
    Graph();
    ~Graph() override;

    Shape GetShape() const { return mShape; }
    void SetShape(Shape shape, const Color& color);
    void SetFrame(const FrameStyle& frame);
    Color GetColor() const override { return mFrame.top; }
    void SetColor(const Color& color) override;

    // The scene object in the returned holder is drawn in this graph.
    SceneHolder& Holder();
    // Draws the image over the shape; null removes it.
    void SetImage(std::shared_ptr<::Image> image);

protected:
    void DrawContent(DrawList& list) override;

private:
    Shape mShape = Shape::None;
    FrameStyle mFrame;
    std::shared_ptr<::Image> mImage;
    std::unique_ptr<SceneHolder> mHolder;
};

}  // namespace ui
