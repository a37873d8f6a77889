// The nations that an event of the nation war opens.
#pragma once

#include <cstdint>
#include <vector>

#include "protocol/operator_data/event_config.pb.h"

// Operators write them as "1,2,5". Each counts once, and what is no number is left out.
std::vector<int32_t> NationIdList(const protocol::NationWarEvent& event);
