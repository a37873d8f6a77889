// A drawn shape: a rectangle, a circle, or a frame of the theme. Without any it is an unseen area that takes touches.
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
    void SetColor(const Color& color) override;  // of the fill

    // A thing of the scene that is seen in its place.
    SceneHolder& Holder();
    void SetImage(std::shared_ptr<::Image> image);  // of a camera, over the shape; null takes it away

protected:
    void DrawContent(DrawList& list) override;

private:
    Shape mShape = Shape::None;
    FrameStyle mFrame;
    std::shared_ptr<::Image> mImage;
    std::unique_ptr<SceneHolder> mHolder;
};

}  // namespace ui
