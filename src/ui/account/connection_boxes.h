// What the player sees when a connection lags, fails or is ended by the server, and what he can do about it.
#pragma once

void ShowConnectionBoxesFromNowOn();
