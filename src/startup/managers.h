// The game's managers, listed in the order in which they work.
#pragma once

#include <vector>

#include "framework/manager_base.h"

const std::vector<IMgr*>& AllManagers();     // initialised, then started
const std::vector<IMgr*>& DrivenManagers();  // driven in every frame and told of login and logout
