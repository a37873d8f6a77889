// Tutorials, for other features and for scripts.
#pragma once

#include "protocol/player/tutorial_types.pb.h"

namespace sandbox {

struct Player;
class World;

void OpenTutorial(Player& player, int tutorialId);  // does nothing if the tutorial is already open or finished

// Finishes the tutorials of this type, because what they explain has happened and will not happen again.
void CompleteTutorials(Player& player, protocol::TutorialType type);

// Sets whether new players start with all tutorials finished, or with the first one as usual.
void LetNewcomersSkipTutorials(World& world, bool skip = true);

}  // namespace sandbox
