// Where a place in the scene is on the UI: for names over ships and pointers to buildings.
#pragma once

#include "engine/rect.h"

class Camera;

namespace ui {
class Object;
}

namespace Utils {

struct UIPosition {
    Vector2 position;          // in the units of the object that was asked for
    bool isOffScreen = false;  // beside the screen or behind the camera
};

// Without a camera the main one looks. There must be one.
UIPosition WorldToUIPosition(const ui::Object& object, const Vector3& worldPosition, const Camera* camera = nullptr);

// Labels over a scene keep clear of panels and of each other: how far this one has to go down, or up, to lie beside the
// other thing. It slides there as they meet. Both in the same units.
float WayBelow(const Rect& other, const Rect& label);
float WayAbove(const Rect& other, const Rect& label);

}  // namespace Utils
