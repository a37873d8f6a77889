#pragma once

#include <cstdint>
#include <tuple>
#include <utility>

#include "services/activities/activity_info.h"

// Returns the seconds until the event closes, or afterwards until its rewards expire.
inline int64_t TimeLeftOf(const ActivityInfo& event) {
    return event.IsActive() ? event.CloseLeftTime() : event.EndLeftTime();
}

// Returns a value that changes when the event begins, when it closes, and when its rewards expire.
inline auto PhaseOf(const ActivityInfo* event) {
    return std::tuple(event, event && event->IsValid(), event && event->IsActive());
}

// Returns a sort key: active events first, starting with the newest; then future ones; then those with only claimable
// rewards.
inline std::pair<int, int64_t> PlaceAmongEvents(const ActivityInfo* event) {
    const auto& head = event->record.activity_head();
    if (event->IsActive()) return {0, -int64_t{head.start_time()}};
    if (!event->IsValid()) return {1, head.start_time()};
    return {2, head.end_time()};
}
