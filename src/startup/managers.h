// The game's managers. Most are updated every frame.
#pragma once

#include <vector>

struct IMgr;

std::vector<IMgr*> AllManagers();  // in order of initialisation and start

// Managers that are updated every frame, in the order of the updates.
std::vector<IMgr*> DrivenManagers();
