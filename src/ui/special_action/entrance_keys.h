#pragma once

void ShowEntranceKeys(int actionId);  // in the top bar; only the action "iron twins" has keys
