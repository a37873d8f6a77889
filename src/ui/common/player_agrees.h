// Shows a question in a box, and waits for the player's answer:
//
//     if (!co_await PlayerAgrees("LOC_MAIL_DELETE_CONFIRM")) co_return;
//
// Also returns false if the game closes the box or another box replaces it.
#pragma once

#include "base/task.h"
#include "ui/common/common_message_box.h"

Task<bool> PlayerAgrees(const std::string& messageLocId, const std::string& titleLocId = "");

Task<bool> PlayerAgrees(CommonMessageBoxData box);  // replaces the box's callbacks
