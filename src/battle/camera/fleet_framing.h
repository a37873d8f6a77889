// Where the camera has to stand so that the fleets fill the picture, on a screen of any shape.
#pragma once

#include <vector>

#include "engine/math.h"

// The part of the picture that is theirs, from -1 to 1: bars, pins and buttons have the rest.
struct PictureFrame {
    Vector2 bottomLeft, topRight;
};

// The nearest place, for a camera that is turned so, from which all points lie within the frame.
Vector3 NearestViewOf(const std::vector<Vector3>& points, const Quaternion& rotation, float verticalFov, float aspect,
                      const PictureFrame& frame);
