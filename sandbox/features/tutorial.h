// Tutorials, for other features and for scripts.
#pragma once

namespace sandbox {

struct Player;

void OpenTutorial(Player& player, int tutorialId);  // unless it is open or finished

}  // namespace sandbox
