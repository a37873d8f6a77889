/*
 * Runs delayed and repeating callbacks, and tells the time. Update drops cleared timers and then
 * lets Visit call the due ones; in between, timers are only emptied or appended, so positions in
 * the list hold while callbacks run. Timers follow real time or the count of updates, independent
 * of the server's clock. The server's timestamps, time zone and game days go through
 * ReadServerClock and fall back to the device's date.
 */
#include "framework/time_manager.h"

#include <algorithm>
#include <climits>
#include <ctime>

#include "base/clock.h"
#include "engine/device_date.h"

namespace {

constexpr int64_t kMillisecondsOfDay = 86'400'000;
// Bounds the delay, so that adding it to the current time can't overflow.
constexpr int64_t kLongestDelay = 36'500 * kMillisecondsOfDay;

std::tm LocalCalendar(std::time_t now) {
    std::tm calendar{};
    localtime_r(&now, &calendar);
    return calendar;
}

}  // namespace

int TimeManager::Create(bool useFrame, int64_t delay, int repeatInterval, Handler method) {
    if (!method) return -1;
    // Restarts at 1 after INT_MAX, so an id is never 0 or -1.
    mLastId = mLastId == INT_MAX ? 1 : mLastId + 1;
    const int64_t now = useFrame ? mCurrFrame : CurrentSystemMilliseconds();
    const int64_t due = now + std::clamp<int64_t>(delay, 0, kLongestDelay);
    mHandlers.push_back({mLastId, repeatInterval, useFrame, due, std::move(method)});
    return mLastId;
}

// Keeps the cleared timer in the list until the next update, so that a running update doesn't skip another timer.
void TimeManager::ClearTimer(int id, bool invokeOnClear) {
    const auto timer = std::ranges::find_if(mHandlers, [id](const auto& each) { return each.id == id && each.method; });
    if (timer == mHandlers.end()) return;
    // Takes the callback out before calling it, so that it runs once even if it clears the same id
    // again, and survives when new timers move the list.
    const Handler method = std::exchange(timer->method, nullptr);
    if (invokeOnClear) method();
}

void TimeManager::ClearAllTimer() {
    for (auto& timer : mHandlers) timer.method = nullptr;
}

void TimeManager::Update() {
    ++mCurrFrame;
    // Done before any callback runs, because erasing shifts the positions that Visit relies on.
    std::erase_if(mHandlers, [](const auto& timer) { return !timer.method; });
    // Calls the due timers, and then once those that they created. It stops there, because timers that restart
    // themselves without delay would never let the frame end.
    size_t visited = 0;
    // The second round starts where the first ended: with three timers of which one adds a fourth,
    // it visits only the fourth.
    for (int generation = 0; generation < 2; ++generation)
        for (const size_t end = mHandlers.size(); visited < end; ++visited) Visit(visited);
}

void TimeManager::Visit(size_t index) {
    constexpr int64_t kMostMadeUp = 60;  // limit for the missed calls that a late timer makes up
    if (TimerHandler& loop = mHandlers[index]; !loop.useFrame && loop.repeatInterval > 0) {
        // Skips what exceeds the limit. With an interval of 100, due at 1,000 and now 10,000, 90
        // intervals were missed, so the due time moves by 30 of them to 4,000.
        const int64_t missed = (CurrentSystemMilliseconds() - loop.exeTime) / loop.repeatInterval;
        loop.exeTime += std::max<int64_t>(missed - kMostMadeUp, 0) * loop.repeatInterval;
    }
    const auto isDue = [&] {
        const TimerHandler& timer = mHandlers[index];
        return timer.method && (timer.useFrame ? mCurrFrame : CurrentSystemMilliseconds()) >= timer.exeTime;
    };
    while (isDue()) {
        TimerHandler& timer = mHandlers[index];  // don't use the reference after the call, which may add timers
        // A copy, because the callback may clear its own timer or move the list while it runs.
        const Handler method = timer.method;
        // Counts from the due time rather than from now, so that delays don't add up.
        if (timer.repeatInterval > 0) timer.exeTime += timer.repeatInterval;
        else timer.method = nullptr;
        method();
    }
}

// Returns nothing if the device's clock must be used.
std::optional<ServerClock::Reading> TimeManager::ReadServerClock() const {
    return mSocketSession ? mSocketSession->ReadClock() : std::nullopt;
}

void TimeManager::InitUpdateDeltaTimePerFrame() { Instance().mUpdateBeginTime = std::chrono::steady_clock::now(); }

double TimeManager::DeltaTime() {
    const auto now = std::chrono::steady_clock::now();
    // Before the first InitUpdateDeltaTimePerFrame, this gives zero.
    const std::chrono::duration<double> spent = now - Instance().mUpdateBeginTime.value_or(now);
    return spent.count() * Clock::Instance().timeScale + Clock::Instance().frameTime;
}

int64_t TimeManager::CurrentSystemMilliseconds() {
    constexpr double kRounding = 1e-6;  // so that ten frames of 0.1 seconds make a full second
    return static_cast<int64_t>((Clock::Instance().real.Now() + kRounding) * 1000);
}

int64_t TimeManager::ServerMillisecondTimestamp() const {
    const auto clock = ReadServerClock();
    // The time zone is in seconds, hence the factor.
    return clock ? clock->utcMilliseconds + clock->timeZone * int64_t{1000} : LocalMillisecondTimestamp();
}

int64_t TimeManager::ServerMillisecondUtcTimestamp() const {
    const auto clock = ReadServerClock();
    return clock ? clock->utcMilliseconds : LocalMillisecondUtcTimestamp();
}

int TimeManager::TimeZone() const {
    if (const auto clock = ReadServerClock()) return clock->timeZone;
    tzset();
    // `timezone` counts seconds west of UTC, so UTC+8 has -28,800 and needs the sign changed.
    return static_cast<int>(-timezone);  // ignores daylight saving time
}

DateTime TimeManager::SystemUtcTime() { return MillisecondsToDateTime(DeviceDate::Instance().Now()); }

DateTime TimeManager::SystemTime() {
    const DateTime now = SystemUtcTime();
    // Unlike TimeZone, tm_gmtoff includes daylight saving time.
    return now + std::chrono::seconds(LocalCalendar(std::chrono::system_clock::to_time_t(now)).tm_gmtoff);
}

bool TimeManager::IsInSameDay(DateTime one, DateTime other) {
    // Compares days as the values stand, so both must be in the same time zone.
    return std::chrono::floor<std::chrono::days>(one) == std::chrono::floor<std::chrono::days>(other);
}

bool TimeManager::IsInSameDay(int64_t seconds, int64_t otherSeconds) {
    return IsInSameDay(SecondsToDateTime(seconds), SecondsToDateTime(otherSeconds));
}

int TimeManager::ElapsedDays(int64_t utcMilliseconds, int midnightMilliseconds) const {
    const int64_t then = utcMilliseconds + TimeZone() * int64_t{1000};
    int64_t sinceTurnover = then % kMillisecondsOfDay - midnightMilliseconds;
    // A moment before the turnover belongs to the previous game day. With a turnover at 5:00, 3:00
    // lies 22 hours into its day; at 6:00 the same morning, 3 + 22 hours make one elapsed day.
    if (sinceTurnover < 0) sinceTurnover += kMillisecondsOfDay;
    return static_cast<int>((ServerMillisecondTimestamp() + sinceTurnover - then) / kMillisecondsOfDay);
}

int TimeManager::ElapsedDaysBySec(uint32_t utcSeconds, uint32_t midnightSeconds) const {
    return ElapsedDays(utcSeconds * int64_t{1000}, static_cast<int>(midnightSeconds) * 1000);
}

int64_t TimeManager::GetTodayLeftSec(uint32_t midnightSeconds) const {
    const int64_t second = ServerSecondTimestamp() % 86'400;
    // With a turnover at 5:00, 3:00 leaves 7,200 seconds and 6:00 leaves 82,800. At the turnover
    // itself a full day is left, never zero.
    return second < midnightSeconds ? midnightSeconds - second : 86'400 - second + midnightSeconds;
}
