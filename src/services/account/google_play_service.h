// The player's account at the store. So far there is nothing to keep for it.
#pragma once

#include "services/lobby_session_service.h"

class GooglePlayService : public LobbySessionService {};
