// The level that this player began last on this device: there the map opens.
#pragma once

int LatestExpeditionLevel();  // the first until he has begun one
void RememberExpeditionLevel(int levelId);
