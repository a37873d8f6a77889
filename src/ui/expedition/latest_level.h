// Remembers the expedition level last started on this device, where the map opens.
#pragma once

int LatestExpeditionLevel();  // the first level by default
void RememberExpeditionLevel(int levelId);
