// The iron twins' entrance keys, which the top bar shows above the windows of their actions.
#pragma once

void ShowEntranceKeys(int actionId);  // nothing for other actions
