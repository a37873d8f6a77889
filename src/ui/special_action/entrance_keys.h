// Shows the entrance keys of the iron twins in the top bar.
#pragma once

void ShowEntranceKeys(int actionId);  // does nothing for other actions
