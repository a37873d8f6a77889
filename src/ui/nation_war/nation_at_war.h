// Helpers for a nation's windows: show its energy in the top bar, and leave when its war is over.
#pragma once

#include "base/tracked.h"

class NationWarData;
class WhileShown;

bool IsAtWar(int nationId);
void WatchEndOfWar(WhileShown& window, int nationId, const Callback<void()>& leave);
void ShowEnergyInTopBar(const NationWarData& nation);
