// The player's account at the app store. The service has no state yet.
#pragma once

#include "services/lobby_session_service.h"

class GooglePlayService : public LobbySessionService {};
