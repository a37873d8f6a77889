// Opens the lobby's windows by their URLs, which also occur in Component_Menu_V2.xml, ButtonPanel_Main.xml and
// building_entrance.csv.
#pragma once

#include <string>

#include "base/tracked.h"

class UIWindow;

namespace LobbyWays {

inline constexpr const char* kBattleModes = "ui://jazmt9m8c2fkfz61";
inline constexpr const char* kTasks = "ui://jazmt9m8ns12fzf7";
inline constexpr const char* kChallenges = "ui://jazmt9m8chal1enge";
inline constexpr const char* kTaskProgress = "ui://jazmt9m8prog1ress";
inline constexpr const char* kFleet = "ui://jazmt9m8k4cwfzge";
inline constexpr const char* kForge = "ui://jazmt9m89kdy1rl9yvy";
inline constexpr const char* kShipIndex = "ui://jazmt9m88ctifzb6";
inline constexpr const char* kShips = "ui://jazmt9m8w5l3fz9w";
inline constexpr const char* kCheckIn = "ui://jazmt9m8xcy4fzct";
inline constexpr const char* kSevenDays = "ui://jazmt9m8xcy4fzcw";
inline constexpr const char* kPortal = "ui://jazmt9m8jecmfzhb";

// Opens a window. Pages go on the back stack, other windows appear on top. Returns false if there is no such window.
bool Open(const std::string& url, Callback<void(UIWindow*)> onShown = {});
void TellComingSoon();

}  // namespace LobbyWays
