#pragma once

void ShowEntranceKeys(int actionId);  // shows the keys for "iron twins" in the top bar; ignores other actions
