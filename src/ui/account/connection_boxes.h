// Messages for a connection that lags, fails or is closed by the server.
#pragma once

void ShowConnectionBoxesFromNowOn();
