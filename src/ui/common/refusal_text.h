// Texts for requests that the server refuses because something has changed since the screen was updated. The error
// code's own text would only ask the player to try again.
#pragma once

#include <string>

#include "protocol/ret_code.pb.h"

std::string RefusalText(protocol::RetCode code);  // returns a text key
