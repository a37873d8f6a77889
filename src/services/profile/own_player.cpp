/*
 * Reads the id from UserService on each call.
 */
#include "services/profile/own_player.h"

#include "services/profile/user_service.h"
#include "services/service_manager.h"

uint64_t OwnPlayerId() { return Service<UserService>().Data().UserInfo.player_id(); }
