// Base of the services that talk to the lobby server: almost all.
#pragma once

#include "services/session_service.h"

class LobbySessionService : public SessionService {
public:
    LobbySessionService() : SessionService(ServerType::LOBBY) {}
};
