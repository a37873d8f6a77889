// The names of the main scenes and their views.
#pragma once

namespace SceneViewDefine {

inline constexpr const char* Login = "Login";
inline constexpr const char* Lobby = "Port";
inline constexpr const char* Battle = "Battle";
inline constexpr const char* Loading = "Loading";
inline constexpr const char* PlayerSelectShip = "PlayerSelectShip";

}  // namespace SceneViewDefine
