// The heartbeat of a session: synchronises the server's clock, measures the round trip and detects silence.
#pragma once

#include <cstdint>
#include <deque>
#include <limits>

#include "base/tracked.h"

namespace protocol {
class SyncTimestampAckMsg;
}

class SocketSession;

// All times are in milliseconds: local ones since program start, the server's since 1970.
class SeverTimeSync : public Tracked {
public:
    explicit SeverTimeSync(SocketSession& session);

    void InitOnConnected();
    void ClearOnDisconnected();
    void Update();
    void ResetTimeout() { mSilentSeconds = 0; }  // call this when data has arrived

    // Sets the time from the answer to the login. Later heartbeats may correct it.
    void InitTimeOnLogin(int64_t serverUtcTime, int timeZoneHours);
    void SetServerStartTime(int64_t serverUtcTime) { mServerStartUtcTimeMs = serverUtcTime; }

    bool KnowsTime() const { return mKnowsTime; }  // once true, the clock also runs without a connection
    int64_t ServerStartUtcTime() const { return mServerStartUtcTimeMs; }
    int64_t CurrentServerUtcTime() const;
    int64_t CurrentServerTimeMs() const { return CurrentServerUtcTime() + mTimeZone * int64_t{1000}; }
    double CurrentServerUtcTimeSec() const { return static_cast<double>(CurrentServerUtcTime()) / 1000; }
    int TimeZone() const { return mTimeZone; }                   // seconds east of UTC
    uint32_t CurrentDelayTime() const { return mCurrentDelay; }  // average of the latest round trips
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

    std::deque<PingInfo> mSent;  // unanswered heartbeats, oldest first
    std::deque<int64_t> mDelays;
    uint32_t mCurrentDelay = 0;

    int64_t mLastRequestTime = 0;
    int64_t mLastAnswerTime = 0;  // before the first answer, the time of the connection
    int64_t mLastUpdateTime = 0;
    double mSilentSeconds = 0;

    int64_t mServerOffset = 0;  // server time minus local time
    bool mKnowsTime = false;
    int64_t mBestDelay = std::numeric_limits<int64_t>::max();
    int mTimeZone = 0;
    int64_t mServerStartUtcTimeMs = 0;

    int64_t mFrameRateTime = 0;  // start of the current frame rate measurement
    double mFrameRateFrame = 0;
    float mCurrentFPS = 0;
};
