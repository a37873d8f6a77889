// Bends an arm of two parts so that its hand reaches a place.
#pragma once

#include "engine/scene/scene_object.h"

// Each part lies below the one before and hangs along its -y axis. The elbow sinks; a place out of reach is pointed at.
void ReachWithArm(SceneObject& upper, SceneObject& lower, SceneObject& hand, const Vector3& place,
                  const Quaternion& handRotation);
