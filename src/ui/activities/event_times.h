// When events begin and end, as their screens tell it.
#pragma once

#include <cstdint>
#include <utility>

#include "services/activities/activity_info.h"

// Running ones first, the newest of them at the top; then those to come; then those that can only be claimed.
inline std::pair<int, int64_t> PlaceAmongEvents(const ActivityInfo* event) {
    const auto& head = event->record.activity_head();
    if (event->IsActive()) return {0, -int64_t{head.start_time()}};
    if (!event->IsValid()) return {1, head.start_time()};
    return {2, head.end_time()};
}
