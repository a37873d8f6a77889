// Bends an arm of two parts so that its hand reaches a point.
#pragma once

#include "engine/scene/scene_object.h"

// Each part must be a child of the previous one and point along its -y axis. The elbow bends down. If the point is out
// of reach, the arm points at it.
void ReachWithArm(SceneObject& upper, SceneObject& lower, SceneObject& hand, const Vector3& place,
                  const Quaternion& handRotation);
