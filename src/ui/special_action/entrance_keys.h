#pragma once

void ShowEntranceKeys(int actionId);  // shows the keys for the action "iron twins" in the top bar
