// Layers and tags of the objects in a shooter's level.
#pragma once

#include "engine/scene/scene_object.h"

inline constexpr int kPhysicalLayer01 = 27;  // objects on this layer don't trigger traps by flying into them
inline constexpr int kPhysicalLayer02 = 28;  // falling objects on this layer kill enemies
inline constexpr int kPhysicalLayer03 = 29;

inline constexpr const char* kEnemyTag = "MiniGame_Enemy";
inline constexpr const char* kWallTag = "MiniGame_Wall";
inline constexpr const char* kOrganTag = "Organ";
inline constexpr const char* kPlayerTag = "Player";

// The game is played in the plane z = 0.
inline Vector3 ZToZero(const Vector3& vector) { return {vector.x, vector.y, 0}; }
