// The game's managers. Most are updated every frame.
#pragma once

#include <vector>

struct IMgr;

std::vector<IMgr*> AllManagers();  // in order of initialisation and start

// The managers that receive frames, the back key, login, logout and the end, in this order.
std::vector<IMgr*> DrivenManagers();
