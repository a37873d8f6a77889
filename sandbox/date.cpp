#include "sandbox/date.h"

#include <optional>

#include "config/system_config.h"
#include "engine/device_date.h"

namespace sandbox {

namespace {

std::optional<int64_t> sPastDate;

}  // namespace

int64_t Now() { return sPastDate ? *sPastDate : DeviceDate::Instance().Now(); }

int64_t DayOf(int64_t seconds) { return (seconds - SystemConfig::DailyTaskRefreshTime) / kSecondsOfDay; }

int64_t BeginningOfDay(int64_t day) { return day * kSecondsOfDay + SystemConfig::DailyTaskRefreshTime; }

bool IsDayOver() { return Today() < DayOf(DeviceDate::Instance().Now() / 1000); }

PastDate::PastDate(int64_t seconds) { sPastDate = seconds * 1000; }

PastDate::~PastDate() { sPastDate.reset(); }

}  // namespace sandbox
