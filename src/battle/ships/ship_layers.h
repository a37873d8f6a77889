// The render layers of ships.
#pragma once

namespace ShipLayers {

inline constexpr int SHIP_OBJECT = 9;
inline constexpr int SHIP_OBJECT_NO_REFLECTION = 10;  // layer of weapons, boats and flags

}  // namespace ShipLayers
