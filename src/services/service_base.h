// Base class of all services. A service holds a part of the player's state and exists until the program ends.
// InitOnLogin replaces the data contained in the login answer. ClearOnLogout, called when the connection was closed,
// resets everything else.
#pragma once

#include "base/tracked.h"
#include "framework/manager_base.h"

class ServiceBase : public IPlayer, public Tracked {};
