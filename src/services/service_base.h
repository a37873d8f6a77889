// Base class of all services, which exist until the program ends. InitOnLogin replaces the data contained in the login
// answer. ClearOnLogout resets everything else after the connection was closed.
#pragma once

#include "base/tracked.h"
#include "framework/manager_base.h"

class ServiceBase : public IPlayer, public Tracked {};
