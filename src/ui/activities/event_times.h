// When events begin and end, as their screens tell it.
#pragma once

#include <cstdint>
#include <tuple>
#include <utility>

#include "services/activities/activity_info.h"

// Until its last points can be earned, and then until its rewards are gone.
inline int64_t TimeLeftOf(const ActivityInfo& event) {
    return event.IsActive() ? event.CloseLeftTime() : event.EndLeftTime();
}

// Becomes another one when it begins, closes or ends. For WhileShown::Watch.
inline auto PhaseOf(const ActivityInfo* event) {
    return std::tuple(event, event && event->IsValid(), event && event->IsActive());
}

// Running ones first, the newest of them at the top; then those to come; then those that can only be claimed.
inline std::pair<int, int64_t> PlaceAmongEvents(const ActivityInfo* event) {
    const auto& head = event->record.activity_head();
    if (event->IsActive()) return {0, -int64_t{head.start_time()}};
    if (!event->IsValid()) return {1, head.start_time()};
    return {2, head.end_time()};
}
