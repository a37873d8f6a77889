// Where a place in the scene is on the UI: for names over ships and pointers to buildings.
#pragma once

#include "engine/math.h"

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

}  // namespace Utils
