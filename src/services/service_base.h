// Services exist until the program ends, so ClearOnLogout must reset all data that InitOnLogin does not replace.
#pragma once

#include "base/tracked.h"
#include "framework/manager_base.h"

class ServiceBase : public IPlayer, public Tracked {};
