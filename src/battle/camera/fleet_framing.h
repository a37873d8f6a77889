// Calculates the camera position from which the fleets fill the view, on screens of any shape.
#pragma once

#include <vector>

#include "engine/math.h"

// The part of the view for the fleets, from -1 to 1. The rest is for bars, pins and buttons.
struct PictureFrame {
    Vector2 bottomLeft, topRight;
};

// Returns the closest position from which all points are within the frame, for a camera with this rotation.
Vector3 NearestViewOf(const std::vector<Vector3>& points, const Quaternion& rotation, float verticalFov, float aspect,
                      const PictureFrame& frame);
