// Timers and the current time: the server's if known, otherwise the device's.
#pragma once

#include <chrono>
#include <cstdint>
#include <vector>

#include "framework/manager_base.h"
#include "framework/server_clock.h"

using Handler = Callback<void()>;

using DateTime = std::chrono::sys_time<std::chrono::milliseconds>;

class TimeManager : public ManagerBase<TimeManager> {
public:
    // Delays and intervals are in milliseconds of real time, or in frames. The functions return an id for ClearTimer,
    // or -1 for an empty callback. A late repeating timer is called once for every missed interval, up to sixty times.
    int DoOnce(int64_t delay, Handler method) { return Create(false, delay, 0, std::move(method)); }
    int DoLoop(int64_t delay, int interval, Handler method) {
        return Create(false, delay, interval, std::move(method));
    }
    int DoFrameOnce(int64_t delay, Handler method) { return Create(true, delay, 0, std::move(method)); }
    int DoFrameLoop(int64_t delay, int interval, Handler method) {
        return Create(true, delay, interval, std::move(method));
    }
    void ClearTimer(int id, bool invokeOnClear = false);
    void ClearAllTimer();

    void Update() override;
    void ClearOnLogout() override { ClearAllTimer(); }

    void SetSocketSession(ServerClock* session) { mSocketSession = session; }

    // Seconds of game time: this frame's step plus the time since the current update or late update began.
    static double DeltaTime();
    static void InitUpdateDeltaTimePerFrame();  // call at the start of each update or late update

    static int64_t CurrentSystemMilliseconds();  // since program start

    // Timestamps count from 1970. Those without "Utc" in their name include the time zone's offset.
    int64_t ServerMillisecondTimestamp() const;
    int64_t ServerMillisecondUtcTimestamp() const;
    int64_t ServerSecondTimestamp() const { return ServerMillisecondTimestamp() / 1000; }
    int64_t ServerSecondUtcTimestamp() const { return ServerMillisecondUtcTimestamp() / 1000; }
    DateTime ServerTime() const { return MillisecondsToDateTime(ServerMillisecondTimestamp()); }
    DateTime ServerUtcTime() const { return MillisecondsToDateTime(ServerMillisecondUtcTimestamp()); }
    DateTime ServerSecondsUtcDateTime() const { return SecondsToDateTime(ServerSecondUtcTimestamp()); }
    int TimeZone() const;  // offset in seconds

    static DateTime SystemTime();
    static DateTime SystemUtcTime();
    static int64_t LocalMillisecondTimestamp() { return DateTimeToMilliseconds(SystemTime()); }
    static int64_t LocalMillisecondUtcTimestamp() { return DateTimeToMilliseconds(SystemUtcTime()); }

    static DateTime MillisecondsToDateTime(int64_t milliseconds) {
        return DateTime(std::chrono::milliseconds(milliseconds));
    }
    static DateTime SecondsToDateTime(int64_t seconds) { return DateTime(std::chrono::seconds(seconds)); }
    DateTime SecondsToTimeZoneDateTime(int64_t seconds) const { return SecondsToDateTime(seconds + TimeZone()); }
    static int64_t DateTimeToMilliseconds(DateTime time) { return time.time_since_epoch().count(); }
    static int64_t DateTimeToSeconds(DateTime time) { return DateTimeToMilliseconds(time) / 1000; }
    static bool IsInSameDay(DateTime one, DateTime other);
    static bool IsInSameDay(int64_t seconds, int64_t otherSeconds);

    // Game days begin at a fixed time after midnight in the server's time zone. ElapsedDays returns how many have begun
    // since the given moment.
    int ElapsedDays(int64_t utcMilliseconds, int midnightMilliseconds) const;
    int ElapsedDaysBySec(uint32_t utcSeconds, uint32_t midnightSeconds) const;
    int64_t GetTodayLeftSec(uint32_t midnightSeconds) const;  // seconds until the next game day

private:
    struct TimerHandler {
        int id;
        int repeatInterval;
        bool useFrame;
        int64_t exeTime;
        Handler method;
    };

    int Create(bool useFrame, int64_t delay, int repeatInterval, Handler method);
    void Visit(size_t index);
    std::optional<ServerClock::Reading> ReadServerClock() const;

    Ref<ServerClock> mSocketSession;
    std::optional<std::chrono::steady_clock::time_point> mUpdateBeginTime;
    std::vector<TimerHandler> mHandlers;
    int mLastId = 0;
    int64_t mCurrFrame = 0;
};

inline constexpr int kSecondsOfDay = 86'400;

// The server's UTC time in seconds since 1970.
inline int64_t ServerNow() { return TimeManager::Instance().ServerSecondUtcTimestamp(); }
