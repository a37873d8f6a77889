// Values for the kOrder of component classes: their order in the late update.
#pragma once

namespace LateOrder {

inline constexpr int kTimelines = -200;
inline constexpr int kClips = -100;
inline constexpr int kMovers = 0;
inline constexpr int kCameraTargets = 90;
inline constexpr int kCameraRig = 100;
inline constexpr int kCameraFollowers = 200;  // objects that follow the camera, such as the sky
inline constexpr int kMeshBuilders = 300;     // rebuild the meshes of particles, trails and skins each frame

}  // namespace LateOrder
