// The player's account at the app store.
#pragma once

#include "services/lobby_session_service.h"

class GooglePlayService : public LobbySessionService {};
