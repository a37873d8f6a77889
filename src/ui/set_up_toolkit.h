// Connects the 2D toolkit to the game: its packages, pictures and texts in the player's language.
#pragma once

void SetUpToolkit();
