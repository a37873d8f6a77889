// A drawn shape: a rectangle, a circle, or a frame of the theme. Without any it is an unseen area that takes touches.
#pragma once

#include "engine/ui/object.h"
#include "engine/ui/theme.h"

namespace ui {

ENUM(Shape, none, rect, circle)

class Graph : public Object {
public:
    Shape GetShape() const { return mShape; }
    void SetShape(Shape shape, const Color& color);
    void SetFrame(const FrameStyle& frame);
    Color GetColor() const override { return mFrame.top; }
    void SetColor(const Color& color) override;  // of the fill

protected:
    void DrawContent(DrawList& list) override;

private:
    Shape mShape = Shape::none;
    FrameStyle mFrame;
};

}  // namespace ui
