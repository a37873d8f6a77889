/*
 * Declares GooglePlayService with the SERVICE macro; the class adds nothing to
 * LobbySessionService.
 */
#include "services/account/google_play_service.h"

#include "services/service_manager.h"

SERVICE(GooglePlayService, 50)
