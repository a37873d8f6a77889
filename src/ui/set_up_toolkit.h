// Connects the 2D toolkit to the game: sources of packages and pictures, and the player's language.
#pragma once

void SetUpToolkit();
