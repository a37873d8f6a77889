// Bends an arm of two parts so that its hand reaches a place.
#pragma once

#include "engine/scene/scene_object.h"

// Each part is a child of the previous one and points along its -y axis. The elbow bends down; if the place is out of
// reach, the arm points at it.
void ReachWithArm(SceneObject& upper, SceneObject& lower, SceneObject& hand, const Vector3& place,
                  const Quaternion& handRotation);
