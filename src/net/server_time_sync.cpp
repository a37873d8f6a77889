#include "net/server_time_sync.h"

#include <algorithm>
#include <numeric>

#include "base/clock.h"
#include "framework/time_manager.h"
#include "net/socket_errors.h"
#include "net/socket_session.h"
#include "protocol/player/connection.pb.h"

namespace {

constexpr int64_t kHeartBeatInterval = 2000;
constexpr int64_t kHeartBeatWarningTime = 7000;
constexpr double kHeartBeatTimeout = 30;  // seconds
constexpr size_t kMaxDelays = 10;
constexpr int64_t kFrameRateWindow = 5000;
constexpr int64_t kClockIsSet = 5000;  // difference in milliseconds that means a clock was changed

// Heartbeat counter shared by all sessions.
struct HeartBeats : Singleton<HeartBeats> {
    uint32_t nextIndex = 0;
};

// Limits invalid dates to the range that all calculations with times support.
int64_t Plausible(int64_t serverUtcTime) {
    return std::clamp<int64_t>(serverUtcTime, 0, std::numeric_limits<uint32_t>::max() * int64_t{1000});
}

int64_t Now() { return TimeManager::CurrentSystemMilliseconds(); }

}  // namespace

SeverTimeSync::SeverTimeSync(SocketSession& session)
    : mSession(session), mFrameRateTime(Now()), mFrameRateFrame(Clock::Instance().frames.Now()) {
    mSession.received.Add<protocol::SyncTimestampAckMsg>(this, &SeverTimeSync::OnReceivedPingAck);
}

void SeverTimeSync::InitOnConnected() {
    mLastRequestTime = mLastAnswerTime = mLastUpdateTime = Now();
    mBestDelay = std::numeric_limits<int64_t>::max();
    mDelays.clear();
    ResetTimeout();
}

void SeverTimeSync::ClearOnDisconnected() { mSent.clear(); }

void SeverTimeSync::Update() {
    const int64_t now = Now();
    if (now - mLastRequestTime >= kHeartBeatInterval) {
        SendHeartBeat(now);
        CheckLag(now);
    }
    MeasureFrameRate(now);
    // A long pause of the program doesn't count as silence of the server.
    mSilentSeconds += std::min<int64_t>(now - mLastUpdateTime, 1000) / 1000.0;
    mLastUpdateTime = now;
    if (mSilentSeconds >= kHeartBeatTimeout) mSession.OnSocketErrorOccured(kSocketTimedOut);
}

void SeverTimeSync::SendHeartBeat(int64_t now) {
    mSent.push_back({HeartBeats::Instance().nextIndex++, now});
    mLastRequestTime = now;
    protocol::SyncTimestampReqMsg request;
    request.set_serial(mSent.back().index);
    request.set_delay(mCurrentDelay);
    mSession.Send(request, false);
}

void SeverTimeSync::CheckLag(int64_t now) {
    const int64_t lag = now - mLastAnswerTime;
    if (lag > kHeartBeatWarningTime) mSession.OnHeartBeatWarningListener.Raise(static_cast<int>(lag));
}

void SeverTimeSync::MeasureFrameRate(int64_t now) {
    if (now - mFrameRateTime <= kFrameRateWindow) return;
    const double frame = Clock::Instance().frames.Now();
    mCurrentFPS = static_cast<float>((frame - mFrameRateFrame) * 1000 / static_cast<double>(now - mFrameRateTime));
    mFrameRateTime = now;
    mFrameRateFrame = frame;
}

void SeverTimeSync::InitTimeOnLogin(int64_t serverUtcTime, int timeZoneHours) {
    mServerOffset = Plausible(serverUtcTime) - Now();
    mTimeZone = std::clamp(timeZoneHours, -24, 24) * 3600;
    mKnowsTime = true;
}

int64_t SeverTimeSync::CurrentServerUtcTime() const { return Now() + mServerOffset; }

void SeverTimeSync::OnReceivedPingAck(const protocol::SyncTimestampAckMsg& answer) {
    while (!mSent.empty() && mSent.front().index < answer.serial()) mSent.pop_front();
    if (mSent.empty() || mSent.front().index != answer.serial()) return;
    mLastAnswerTime = Now();
    const int64_t delay = mLastAnswerTime - mSent.front().requestTime;
    mSent.pop_front();
    AddDelay(delay);
    const int64_t offset = Plausible(answer.timestamp()) + delay / 2 - mLastAnswerTime;
    const bool isClockSet = std::abs(offset - mServerOffset) > kClockIsSet + delay;
    if (delay >= mBestDelay && !isClockSet) return;
    mBestDelay = delay;
    mServerOffset = offset;
}

void SeverTimeSync::AddDelay(int64_t delay) {
    mDelays.push_back(delay);
    if (mDelays.size() > kMaxDelays) mDelays.pop_front();
    mCurrentDelay = static_cast<uint32_t>(std::accumulate(mDelays.begin(), mDelays.end(), int64_t{0}) /
                                          static_cast<int64_t>(mDelays.size()));
}
