// Remembers the expedition level last started on this device. The map opens there.
#pragma once

int LatestExpeditionLevel();  // the first level by default
void RememberExpeditionLevel(int levelId);
