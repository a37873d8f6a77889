// Converts positions in the scene to the UI, for names over ships and pointers to buildings.
#pragma once

#include "engine/rect.h"

class Camera;

namespace ui {
class Object;
}

namespace Utils {

struct UIPosition {
    Vector2 position;          // in the units of the given object
    bool isOffScreen = false;  // outside the screen or behind the camera
};

// Uses the main camera by default, which must exist.
UIPosition WorldToUIPosition(const ui::Object& object, const Vector3& worldPosition, const Camera* camera = nullptr);

// Labels over a scene must not overlap panels or each other: returns how far to move this one down, or up, to clear the
// other rectangle. The distance grows smoothly as they meet. Both must use the same units.
float WayBelow(const Rect& other, const Rect& label);
float WayAbove(const Rect& other, const Rect& label);

}  // namespace Utils
