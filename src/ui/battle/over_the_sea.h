// Places UI objects over points of the world, as seen by the battle's camera. Outside battles, the objects don't move.
#pragma once

#include <optional>

#include "engine/math.h"

namespace ui {
class Object;
}

inline constexpr Vector2 kFarOffTheScreen{10000, 10000};

// Returns the point's position in units of the object's parent, or std::nullopt if it is behind the camera. Uses the
// main camera outside battles.
std::optional<Vector2> PlaceInParent(const ui::Object& object, const Vector3& worldPosition);

void PlaceOver(ui::Object& object, const Vector3& worldPosition);
// Places the object above the point, at a distance that depends on the zoom, to keep a ship's bar clear of its masts.
void PlaceHighOver(ui::Object& object, const Vector3& worldPosition);
