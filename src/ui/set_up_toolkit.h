// Gives the 2D toolkit what it needs of the game: where packages and pictures come from, and the player's language.
#pragma once

void SetUpToolkit();
