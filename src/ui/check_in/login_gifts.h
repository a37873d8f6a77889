// Decides whether the lobby shows a button for daily login gifts.
#pragma once

#include <algorithm>

#include "config/login_reward_raw.h"
#include "services/activities/activity_service.h"

// Returns true until the day after the last gift was claimed.
inline bool IsStillOffered(const ActivityService::CheckIn& gifts) {
    int lastDay = 0;
    for (const login_reward_raw* row : login_reward_raw::GetDataList()) lastDay = std::max(lastDay, row->day);
    return gifts.activity && (gifts.lastReceivedDay != lastDay || gifts.elapsedDayAfterLastReceived < 1);
}
