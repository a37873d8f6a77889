#pragma once

#include "engine/rect.h"

class Camera;

namespace ui {
class Object;
}

namespace Utils {

struct UIPosition {
    Vector2 position;          // in the coordinates of the `object` passed to WorldToUIPosition
    bool isOffScreen = false;  // outside the screen or behind the camera
};

// If `camera` is null, uses the main camera, which must exist.
UIPosition WorldToUIPosition(const ui::Object& object, const Vector3& worldPosition, const Camera* camera = nullptr);

// Returns how far to move `label` down or up so that it does not cover `other`.
float WayBelow(const Rect& other, const Rect& label);
float WayAbove(const Rect& other, const Rect& label);

}  // namespace Utils
