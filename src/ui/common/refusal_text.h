// Texts for requests that the server refuses because something has changed since the screen was updated.
#pragma once

#include <string>

#include "protocol/ret_code.pb.h"

std::string RefusalText(protocol::RetCode code);  // returns a text key
