// Calculates the camera position from which the fleets fill the view.
#pragma once

#include <vector>

#include "engine/math.h"

// The part of the view that the fleets may fill, in coordinates from -1 to 1. Bars and buttons cover the edges.
struct PictureFrame {
    Vector2 bottomLeft, topRight;
};

// Returns the closest camera position from which all points are within the frame.
Vector3 NearestViewOf(const std::vector<Vector3>& points, const Quaternion& rotation, float verticalFov, float aspect,
                      const PictureFrame& frame);
