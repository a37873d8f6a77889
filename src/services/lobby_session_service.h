// Base class of the services that use the lobby server.
#pragma once

#include "services/session_service.h"

class LobbySessionService : public SessionService {
public:
    LobbySessionService() : SessionService(ServerType::LOBBY) {}
};
