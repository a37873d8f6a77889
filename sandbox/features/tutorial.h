#pragma once

#include "protocol/player/tutorial_types.pb.h"

namespace sandbox {

struct Player;
class World;

void OpenTutorial(Player& player, int tutorialId);  // does nothing if the tutorial is already open or finished

// Finishes the tutorials of this type, because what they explain has happened.
void CompleteTutorials(Player& player, protocol::TutorialType type);

void LetNewcomersSkipTutorials(World& world, bool skip = true);

}  // namespace sandbox
