// Remembers the expedition level last started on this device. The map opens there.
#pragma once

int LatestExpeditionLevel();  // returns 1 if the player has not started any level
void RememberExpeditionLevel(int levelId);
