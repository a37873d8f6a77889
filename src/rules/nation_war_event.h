#pragma once

#include <cstdint>
#include <vector>

#include "protocol/operator_data/event_config.pb.h"

// Parses the format "1,2,5", skipping duplicates and anything that is not a number.
std::vector<int32_t> NationIdList(const protocol::NationWarEvent& event);
