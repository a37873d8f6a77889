// The heartbeat of a connected session: it keeps the server's clock, measures the round trip and notices silence.
#pragma once

#include <cstdint>
#include <deque>
#include <limits>

#include "base/tracked.h"

namespace protocol {
class SyncTimestampAckMsg;
}

class SocketSession;

// All times are milliseconds: local ones since the program's start, the server's since 1970.
class SeverTimeSync : public Tracked {
public:
    explicit SeverTimeSync(SocketSession& session);

    void InitOnConnected();
    void ClearOnDisconnected();
    void Update();
    void ResetTimeout() { mSilentSeconds = 0; }  // data has come

    // From the answer to the login, until a heartbeat is answered faster than all others since the connection, or shows
    // that one of the clocks has been set.
    void InitTimeOnLogin(int64_t serverUtcTime, int timeZoneHours);
    void SetServerStartTime(int64_t serverUtcTime) { mServerStartUtcTimeMs = serverUtcTime; }

    bool KnowsTime() const { return mKnowsTime; }  // from then on it counts by itself, also while the line is down
    int64_t ServerStartUtcTime() const { return mServerStartUtcTimeMs; }
    int64_t CurrentServerUtcTime() const;
    int64_t CurrentServerTimeMs() const { return CurrentServerUtcTime() + mTimeZone * int64_t{1000}; }
    double CurrentServerUtcTimeSec() const { return static_cast<double>(CurrentServerUtcTime()) / 1000; }
    int TimeZone() const { return mTimeZone; }                   // seconds east of UTC
    uint32_t CurrentDelayTime() const { return mCurrentDelay; }  // average of the last round trips
    float CurrentFPS() const { return mCurrentFPS; }

private:
    struct PingInfo {
        uint32_t index;
        int64_t requestTime;
    };

    void SendHeartBeat(int64_t now);
    void CheckLag(int64_t now);
    void MeasureFrameRate(int64_t now);
    void OnReceivedPingAck(const protocol::SyncTimestampAckMsg& answer);
    void AddDelay(int64_t delay);

    SocketSession& mSession;

    std::deque<PingInfo> mSent;  // not answered yet, the oldest first
    std::deque<int64_t> mDelays;
    uint32_t mCurrentDelay = 0;

    int64_t mLastRequestTime = 0;
    int64_t mLastAnswerTime = 0;  // or that of the connection
    int64_t mLastUpdateTime = 0;
    double mSilentSeconds = 0;

    int64_t mServerOffset = 0;  // from the local to the server's time
    bool mKnowsTime = false;
    int64_t mBestDelay = std::numeric_limits<int64_t>::max();
    int mTimeZone = 0;
    int64_t mServerStartUtcTimeMs = 0;

    int64_t mFrameRateTime = 0;  // when the window of the measurement began
    double mFrameRateFrame = 0;
    float mCurrentFPS = 0;
};
