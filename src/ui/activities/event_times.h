// When events begin and end, as their screens tell it.
#pragma once

#include <cstdint>
#include <utility>

#include "framework/time_manager.h"
#include "services/activities/activity_info.h"

// Until it begins, then until it closes, and at last until nothing of it can be claimed any more.
inline int64_t SecondsToNextPhase(const ActivityInfo& event) {
    if (event.IsValid()) return event.IsActive() ? event.CloseLeftTime() : event.EndLeftTime();
    return event.record.activity_head().start_time() - TimeManager::Instance().ServerSecondUtcTimestamp();
}

// Running ones first, the newest of them at the top; then those to come; then those that can only be claimed.
inline std::pair<int, int64_t> PlaceAmongEvents(const ActivityInfo* event) {
    const auto& head = event->record.activity_head();
    if (event->IsActive()) return {0, -int64_t{head.start_time()}};
    if (!event->IsValid()) return {1, head.start_time()};
    return {2, head.end_time()};
}
