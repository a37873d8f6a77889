// Clips drawing and touches to an object's shape, or cuts a hole of this shape.
#pragma once

#include <vector>

#include "engine/draw/draw_list.h"

namespace ui {

class Object;

class Mask {
public:
    explicit Mask(const Object& shape);

    bool Contains(const Vector2& point) const;  // `point` is in the coordinates of the shape's parent
    void Cut(const DrawList& from, DrawList& to, bool inside) const;

private:
    std::vector<Vector2> mCorners;  // clockwise on the screen
};

}  // namespace ui
