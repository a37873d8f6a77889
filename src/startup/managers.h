// The managers of the game. All are initialised and started once; most are then driven.
#pragma once

#include <vector>

struct IMgr;

std::vector<IMgr*> AllManagers();  // in the order in which they are initialised, and then started

// Those that hear of frames, the back key, login, logout and the end, in the order in which they do.
std::vector<IMgr*> DrivenManagers();
