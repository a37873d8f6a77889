// Places UI objects over points of the world, as seen by the battle's camera.
#pragma once

#include <optional>

#include "engine/math.h"

namespace ui {
class Object;
}

inline constexpr Vector2 kFarOffTheScreen{10000, 10000};

// Returns std::nullopt if the point is behind the camera. Uses the main camera outside battles.
std::optional<Vector2> PlaceInParent(const ui::Object& object, const Vector3& worldPosition);

void PlaceOver(ui::Object& object, const Vector3& worldPosition);
// Like PlaceOver, but higher, to keep a ship's bar clear of its masts.
void PlaceHighOver(ui::Object& object, const Vector3& worldPosition);
