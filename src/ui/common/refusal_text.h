// What a player reads whom the server has refused: what others have done, or the clock, since he looked. The text of
// the code would only ask him to try again.
#pragma once

#include <string>

#include "protocol/ret_code.pb.h"

std::string RefusalText(protocol::RetCode code);  // its key
