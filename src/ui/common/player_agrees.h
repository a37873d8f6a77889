// Asks in a box, and waits for the player:
//
//     if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
//
// It is a no as well when the box is closed by the game, or another takes its place.
#pragma once

#include "base/task.h"
#include "ui/common/common_message_box.h"

Task<bool> PlayerAgrees(const std::string& messageLocId, const std::string& titleLocId = "");

Task<bool> PlayerAgrees(CommonMessageBoxData box);  // its own callbacks are not used
