#include "net/server_time_sync.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "net/socket_session.h"
#include "protocol/player/connection.pb.h"

namespace {

// A heartbeat without a connection: requests are dropped, and the test provides the answers.
struct ServerTimeSyncTest : testing::Test, Tracked {
    SocketSession session{"nowhere", 1};
    SeverTimeSync sync{session};
    std::vector<int> lags;
    std::vector<int> errors;

    void SetUp() override {
        session.OnHeartBeatWarningListener.Add(this, [this](int lag) { lags.push_back(lag); });
        session.OnSocketErrorCallback.Add(this, [this](SocketSession&, int error) { errors.push_back(error); });
        sync.InitOnConnected();
    }
    void TearDown() override { DestroySingletons(); }

    void Pass(int milliseconds) { Clock::Instance().StepFrame(milliseconds / 1000.0); }
    void PassAndUpdate(int milliseconds) {
        Pass(milliseconds);
        sync.Update();
    }
    void Answer(uint32_t serial, int64_t serverTime = 0) {
        protocol::SyncTimestampAckMsg answer;
        answer.set_serial(serial);
        answer.set_timestamp(serverTime);
        session.received.Receive(kMessageId<protocol::SyncTimestampAckMsg>, answer.SerializeAsString());
    }
};

}  // namespace

TEST_F(ServerTimeSyncTest, AveragesTheLastTenRoundTrips) {
    uint32_t serial = 0;
    for (int delay = 100; delay <= 1000; delay += 100) {
        PassAndUpdate(2000);
        Pass(delay);
        Answer(serial++);
    }
    EXPECT_EQ(sync.CurrentDelayTime(), 550u);
    PassAndUpdate(2000);
    Answer(serial++);
    EXPECT_EQ(sync.CurrentDelayTime(), 540u);
    sync.ClearOnDisconnected();
    sync.InitOnConnected();
    PassAndUpdate(2000);
    Pass(70);
    Answer(serial++);
    EXPECT_EQ(sync.CurrentDelayTime(), 70u);
}

TEST_F(ServerTimeSyncTest, TheClockFollowsTheFastestAnswerOrAChangedServerClock) {
    sync.InitTimeOnLogin(5'000'000, 8);
    EXPECT_EQ(sync.CurrentServerUtcTime(), 5'000'000);
    EXPECT_EQ(sync.CurrentServerTimeMs(), 5'000'000 + 8 * 3'600'000);
    struct {
        int delay;
        int64_t serverTime, clock;
    } const kCases[] = {{300, 1'000'000, 1'000'150},
                        {120, 2'000'000, 2'000'060},
                        {200, 2'003'000, 2'000'060 + 2200},
                        {400, 9'000'000, 9'000'200}};  // the clock was changed
    uint32_t serial = 0;
    for (const auto& test : kCases) {
        PassAndUpdate(2000);
        Pass(test.delay);
        Answer(serial++, test.serverTime);
        EXPECT_EQ(sync.CurrentServerUtcTime(), test.clock);
    }
}

TEST_F(ServerTimeSyncTest, CountsEachAnswerOnceAndNoneThatComesTooLate) {
    for (int i = 0; i < 3; ++i) PassAndUpdate(2000);
    Answer(0, 1000);
    Answer(2, 3000);
    EXPECT_EQ(sync.CurrentDelayTime(), 2000u);
    const int64_t time = sync.CurrentServerUtcTime();
    for (const uint32_t serial : {1, 2, 9}) Answer(serial, 9000);
    EXPECT_EQ(sync.CurrentServerUtcTime(), time);
    EXPECT_EQ(sync.CurrentDelayTime(), 2000u);
}

TEST_F(ServerTimeSyncTest, AllSessionsShareOneCountOfHeartbeats) {
    SocketSession chat{"elsewhere", 1};
    SeverTimeSync chatSync{chat};
    Pass(2000);
    chatSync.Update();  // uses serial 0
    sync.Update();
    Pass(50);
    Answer(0);
    EXPECT_EQ(sync.CurrentDelayTime(), 0u);
    Answer(1);
    EXPECT_EQ(sync.CurrentDelayTime(), 50u);
}

TEST_F(ServerTimeSyncTest, NoticesLagAndSilence) {
    for (int second = 1; second <= 10; ++second) {
        PassAndUpdate(1000);
        if (second == 2) Answer(0);
    }
    EXPECT_EQ(lags, std::vector<int>{8000});
    sync.ResetTimeout();
    for (int second = 1; second <= 29; ++second) PassAndUpdate(1000);
    PassAndUpdate(0);
    EXPECT_TRUE(errors.empty());
    PassAndUpdate(100'000);  // a pause in the background counts as one second
    EXPECT_EQ(errors, std::vector<int>{10060});
}

TEST_F(ServerTimeSyncTest, MeasuresTheFrameRate) {
    for (int i = 0; i < 100; ++i) PassAndUpdate(50);
    EXPECT_EQ(sync.CurrentFPS(), 0);
    PassAndUpdate(50);
    EXPECT_FLOAT_EQ(sync.CurrentFPS(), 20);
}
