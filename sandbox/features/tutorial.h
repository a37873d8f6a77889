// Tutorials, for other features and for scripts.
#pragma once

#include "protocol/player/tutorial_types.pb.h"

namespace sandbox {

struct Player;
class World;

void OpenTutorial(Player& player, int tutorialId);  // unless it is open or finished

// What the tutorials of this type were for has happened, and does not happen again: whatever becomes of the client now,
// they are finished.
void CompleteTutorials(Player& player, protocol::TutorialType type);

// They begin as if they had finished them all, or as real newcomers do.
void LetNewcomersSkipTutorials(World& world, bool skip = true);

}  // namespace sandbox
