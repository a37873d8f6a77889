// The layers and tags by which the things of a shooter's level know each other.
#pragma once

#include "engine/scene/scene_object.h"

inline constexpr int kPhysicalLayer01 = 27;  // what flies into a trap from here does not set it off
inline constexpr int kPhysicalLayer02 = 28;  // what falls from here kills
inline constexpr int kPhysicalLayer03 = 29;

inline constexpr const char* kEnemyTag = "MiniGame_Enemy";
inline constexpr const char* kWallTag = "MiniGame_Wall";
inline constexpr const char* kOrganTag = "Organ";
inline constexpr const char* kPlayerTag = "Player";

// All play happens there.
inline Vector3 ZToZero(const Vector3& vector) { return {vector.x, vector.y, 0}; }
