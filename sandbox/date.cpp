#include "sandbox/date.h"

#include <optional>

#include "config/system_config.h"
#include "engine/device_date.h"

namespace sandbox {

namespace {

std::optional<int64_t> sPastDate;
int64_t sMillisecondsAhead = 0;
int sZoneHours = 0;

int64_t DayBegins() { return SystemConfig::TaskDailyRefreshTime - sZoneHours * int64_t{3600}; }

}  // namespace

int64_t Now() { return sPastDate ? *sPastDate : DeviceDate::Instance().Now() + sMillisecondsAhead; }

int64_t Present() { return (DeviceDate::Instance().Now() + sMillisecondsAhead) / 1000; }

int ZoneHours() { return sZoneHours; }

void SetClock(int64_t millisecondsAhead, int zoneHours) {
    sMillisecondsAhead = millisecondsAhead;
    sZoneHours = zoneHours;
}

int64_t DayOf(int64_t seconds) { return (seconds - DayBegins()) / kSecondsOfDay; }

int64_t BeginningOfDay(int64_t day) { return day * kSecondsOfDay + DayBegins(); }

int64_t DateOf(int64_t seconds) { return (seconds + sZoneHours * int64_t{3600}) / kSecondsOfDay; }

bool IsDayOver() { return Today() < DayOf(Present()); }

PastDate::PastDate(int64_t seconds) { sPastDate = seconds * 1000; }

PastDate::~PastDate() { sPastDate.reset(); }

}  // namespace sandbox
