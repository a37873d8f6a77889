// Remembers the level that the player last started on this device. The map opens there.
#pragma once

int LatestExpeditionLevel();  // the first level if none was started
void RememberExpeditionLevel(int levelId);
