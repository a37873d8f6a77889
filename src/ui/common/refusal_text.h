// Texts for refused requests whose cause is another player's action, or time, since the screen was last updated. The
// code's own text would only ask the player to try again.
#pragma once

#include <string>

#include "protocol/ret_code.pb.h"

std::string RefusalText(protocol::RetCode code);  // returns a text key
