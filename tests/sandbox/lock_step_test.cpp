#include <netinet/in.h>
#include <unistd.h>

#include "engine/frame.h"
#include "engine/http.h"
#include "framework/time_manager.h"
#include "net/socket_session.h"
#include "protocol/player/connection.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/listening_port.h"
#include "sandbox/sandbox_test.h"

namespace {

struct LockStep : SandboxTest, Tracked {
    LockStep() { Start(); }
};

}  // namespace

TEST_F(LockStep, AClosedServerKeepsItsPortReserved) {
    sandbox->loginPort.Shut();
    const int stranger = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address{.sin_family = AF_INET,
                              .sin_port = htons(static_cast<uint16_t>(sandbox->Port())),
                              .sin_addr = {htonl(INADDR_LOOPBACK)}};
    EXPECT_NE(bind(stranger, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    EXPECT_NE(connect(stranger, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    close(stranger);
    sandbox->loginPort.Listen();
    EXPECT_EQ(LogIn("admiral").base_info().role().lv(), 42u);
}

TEST_F(LockStep, MessagesArriveBeforeTheNextFrame) {
    for (int round = 0; round < 30; ++round) {
        SocketSession session("127.0.0.1", sandbox->Port());
        session.Connect({}, false);
        EXPECT_TRUE(sandbox->IsAnythingUnderWay());
        Frame::Instance().Step(0.001);
        ASSERT_TRUE(session.IsConnected());
        EXPECT_FALSE(sandbox->IsAnythingUnderWay());

        session.Send(protocol::SyncTimestampReqMsg(), false);
        Frame::Instance().Step(0.001);
        ASSERT_TRUE(session.received.HasQueued());

        bool isAnswered = false;
        HttpClient::Instance().Send({.url = sandbox->dataHost.Url() + "ver.json"},
                                    Guard(this, [&] { isAnswered = true; }));
        Frame::Instance().Step(0.001);
        ASSERT_TRUE(isAnswered);
    }
}

TEST_F(LockStep, AnHourOfFramesIsAnHourForDeviceAndServerAlike) {
    SocketSession session("127.0.0.1", sandbox->Port());
    session.Connect({}, false);
    int complaints = 0;
    session.OnHeartBeatWarningListener.Add(this, [&] { ++complaints; });
    session.OnSocketErrorCallback.Add(this, [&] { ++complaints; });
    for (int second = 0; second < 3600; ++second) {
        Frame::Instance().Step(1);
        session.Update();
    }
    EXPECT_EQ(complaints, 0);
    EXPECT_EQ(sandbox::NowInSeconds(), kFirstDate + 3600);
    sandbox->PassTime(std::chrono::days(2));
    EXPECT_EQ(TimeManager::LocalMillisecondUtcTimestamp() / 1000, kFirstDate + 3600 + 2 * 86'400);
    EXPECT_EQ(TimeManager::CurrentSystemMilliseconds(), 3'600'000);
}
