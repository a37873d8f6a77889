// Base of all services. A service holds one slice of the player's state, and lives as long as the program.
#pragma once

#include "base/tracked.h"
#include "framework/manager_base.h"

class ServiceBase : public IPlayer, public Tracked {
public:
    virtual void Init() {}
    virtual void Clear() {}
};
