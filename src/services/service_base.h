// Base of all services. A service holds one slice of the player's state, and lives as long as the program: what the
// login's answer tells is replaced in InitOnLogin, and all else is forgotten in ClearOnLogout, when the connection has
// been closed.
#pragma once

#include "base/tracked.h"
#include "framework/manager_base.h"

class ServiceBase : public IPlayer, public Tracked {};
