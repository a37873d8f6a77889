// Messages for a connection that lags, fails or is closed by the server, and the player's options.
#pragma once

void ShowConnectionBoxesFromNowOn();
