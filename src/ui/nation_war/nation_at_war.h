// What the windows of one nation have in common: her energy stands in the top bar, and when her war is over, the
// player is sent out.
#pragma once

#include "base/tracked.h"

class NationWarData;
class WhileShown;

bool IsAtWar(int nationId);
void WatchEndOfWar(WhileShown& window, int nationId, const Callback<void()>& leave);
void ShowEnergyInTopBar(const NationWarData& nation);
