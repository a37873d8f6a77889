// The shape of an object that cuts what is drawn and touched beside it, or leaves a hole in it.
#pragma once

#include <vector>

#include "engine/draw/draw_list.h"

namespace ui {

class Object;

class Mask {
public:
    explicit Mask(const Object& shape);  // in the units of its parent

    bool Contains(const Vector2& point) const;
    // The triangles of the one list in the other, as far as they lie inside, or outside.
    void Cut(const DrawList& from, DrawList& to, bool inside) const;

private:
    std::vector<Vector2> mCorners;  // clockwise on the screen
};

}  // namespace ui
