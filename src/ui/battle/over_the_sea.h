// Places UI objects over points of the world, as seen by the battle's camera. Without that camera, they don't move.
#pragma once

#include <optional>

#include "engine/math.h"

namespace ui {
class Object;
}

inline constexpr Vector2 kFarOffTheScreen{10000, 10000};

// Returns the point's position in units of the object's parent, or nothing if it is behind the camera. Uses the main
// camera outside battles.
std::optional<Vector2> PlaceInParent(const ui::Object& object, const Vector3& worldPosition);

void PlaceOver(ui::Object& object, const Vector3& worldPosition);
// Also raises the object depending on distance and zoom, to keep a ship's bar clear of its masts.
void PlaceHighOver(ui::Object& object, const Vector3& worldPosition);
