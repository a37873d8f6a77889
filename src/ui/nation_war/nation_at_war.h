// What the windows of one nation have in common: her energy stands in the top bar, and when her war is over for today,
// the player is sent out.
#pragma once

#include "base/tracked.h"

class NationWarData;
class WhileShown;

void WatchEndOfWar(WhileShown& window, const NationWarData& nation, const Callback<void()>& leave);
void ShowEnergyInTopBar(const NationWarData& nation);
