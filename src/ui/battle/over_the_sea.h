// Puts things of the UI where the battle's camera sees a point. Without that camera they stay where they are.
#pragma once

#include <optional>

#include "engine/math.h"

namespace ui {
class Object;
}

inline constexpr Vector2 kFarOffTheScreen{10000, 10000};

// In the units of its parent; nothing for what lies behind the camera. Outside of battles the main one looks.
std::optional<Vector2> PlaceInParent(const ui::Object& object, const Vector3& worldPosition);

void PlaceOver(ui::Object& object, const Vector3& worldPosition);
// And as much higher as the distance and the zoom ask for: so a ship's bar stays clear of its masts.
void PlaceHighOver(ui::Object& object, const Vector3& worldPosition);
