#include "net/socket_session.h"

#include <random>

#include "base/bytes.h"
#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "net/network_test.h"
#include "net/tcp_listener.h"

using protocol::LoadCustomDataAckMsg;
using protocol::PlayerReconnectLoginAckMsg;

namespace {

struct SocketSessionTest : NetworkTest {
    std::vector<uint32_t> answers;
    int brokenLines = 0;
    void OnAnswer(const LoadCustomDataAckMsg& answer) { answers.push_back(answer.seq_id()); }

    void Update() override {
        NetworkTest::Update();
        const SocketSession* lobby = network.LobbyServer();
        if (brokenLines > 0 && lobby && !lobby->IsConnected() && !lobby->IsConnecting())
            Clock::Instance().StepFrame(1);  // skips the pause between reconnections
    }

    // Same behaviour as the lobby login.
    void ReconnectWhenTheLineBreaks(SocketSession& session) {
        SystemEventManager::Instance().RegisterEvent(EventType::TRY_RECONNECT, this, [this] {
            ++brokenLines;
            Reconnect();
        });
        session.received.Add<PlayerReconnectLoginAckMsg>(this, [&](const PlayerReconnectLoginAckMsg& answer) {
            session.OnReconnected();
            session.ResendCachedMessage(answer.server_recv_last_msg_serial());
        });
    }
    void Reconnect() {
        const uint32_t lastReceived = network.GetLastReceivedMessageSerial(ServerType::LOBBY);
        network.ReconnectSession(ServerType::LOBBY, Guard(this, [this, lastReceived](bool success) {
                                     if (!success) return Reconnect();
                                     protocol::PlayerReconnectLoginReqMsg request;
                                     request.set_acct("captain");
                                     request.set_player_id(7);
                                     request.set_magic_num("magic");
                                     request.set_last_recv_msg_serial(lastReceived);
                                     network.LobbyServer()->Send(request, false);
                                 }));
    }
};

// Without the sandbox, which may start threads at any time.
struct SocketSessionWithoutServer : FrameTest {};

}  // namespace

TEST_F(SocketSessionWithoutServer, ReportsThatItsThreadCannotStart) {
    ExpectError("Resource temporarily unavailable");
    pthread_attr_t usual, tooLarge;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&tooLarge);
    pthread_attr_setstacksize(&tooLarge, size_t{1} << 47);
    SocketSession session("127.0.0.1", 1);
    std::optional<bool> result;
    pthread_setattr_default_np(&tooLarge);
    session.Connect(Guard(this, [&](bool success) { result = success; }), false);
    pthread_setattr_default_np(&usual);
    EXPECT_TRUE(RunUntil([&] { return result.has_value(); }));
    EXPECT_EQ(result, false);
    EXPECT_FALSE(session.IsConnecting());
}

// Without its own timeout, the system would wait for minutes.
TEST_F(SocketSessionWithoutServer, GivesUpAServerThatDoesNotAnswer) {
    ExpectError("timed out");
    const TcpListener busy;  // with a backlog of two connections
    const Address address = NetworkHelper::ToIPEndPoint("127.0.0.1", busy.port);
    const Socket first(address, SOCK_STREAM), second(address, SOCK_STREAM);
    for (const Socket* socket : {&first, &second})
        ASSERT_EQ(connect(socket->fd, reinterpret_cast<const sockaddr*>(&address.address), address.length), 0);
    const auto usual = std::exchange(SocketConnector::longestAttempt, std::chrono::milliseconds(50));
    SocketSession session("127.0.0.1", busy.port);
    std::optional<bool> result;
    session.Connect(Guard(this, [&](bool success) { result = success; }), false);
    EXPECT_TRUE(RunUntil([&] { return result.has_value(); }));
    EXPECT_EQ(result, false);
    SocketConnector::longestAttempt = usual;
}

TEST_F(SocketSessionTest, RequestsAreAnsweredOverBothVersionsOfIp) {
    for (const char* host : {"127.0.0.1", "::1", "localhost"}) {
        SocketSession& session = Connect(ServerType::LOBBY, host);
        LogIn(session);
        session.received.Add<LoadCustomDataAckMsg>(this, &SocketSessionTest::OnAnswer);
        answers.clear();
        for (uint32_t i = 0; i < 40; ++i) Ask(session, i);
        EXPECT_TRUE(RunUntil([&] { return answers.size() == 40; }));
        EXPECT_TRUE(std::ranges::is_sorted(answers));
        network.DisconnectSession(ServerType::LOBBY);
    }
}

TEST_F(SocketSessionTest, KeepsTheTimeOfAServerThatAnswersLateAndTwice) {
    sandbox.Do([&] {
        sandbox.trouble.delay = std::chrono::milliseconds(10);
        sandbox.trouble.answerTwice = true;
    });
    SocketSession& session = Connect();
    Frame(2);
    ASSERT_TRUE(RunUntil([&] { return session.ServerTime()->CurrentDelayTime() > 0; }));
    EXPECT_NEAR(session.ServerTime()->CurrentServerUtcTime(), sandbox::Now(), 1000);
}

TEST_F(SocketSessionTest, ABurstIsSpreadOverFrames) {
    SocketSession& session = Connect();
    LogIn(session);
    session.received.Add<LoadCustomDataAckMsg>(this, &SocketSessionTest::OnAnswer);
    const uint32_t last = session.LastReceivedPacketSerial() + 20;
    for (uint32_t i = 0; i < 20; ++i) Ask(session, i);
    while (session.LastReceivedPacketSerial() < last) RunPosted();
    Frame();
    EXPECT_EQ(answers.size(), 0u);
    Frame();
    EXPECT_EQ(answers.size(), 16u);
    Frame();
    EXPECT_EQ(answers.size(), 20u);
}

TEST_F(SocketSessionTest, NoRequestIsLostAndNoAnswerHandledTwiceWhenTheLineBreaksAtAnyMoment) {
    AllowErrorsOfBrokenLines();
    SocketSession& session = Connect();
    LogIn(session);
    session.received.Add<LoadCustomDataAckMsg>(this, &SocketSessionTest::OnAnswer);
    ReconnectWhenTheLineBreaks(session);
    std::mt19937 random(1);
    uint32_t asked = 0;
    while (brokenLines < 1000) {
        // The connection breaks while the server sends, or while requests are in transit.
        const bool atOnce = random() % 2 == 0;
        sandbox.Do([&] {
            if (atOnce) sandbox.CutAllLines();
            else sandbox.trouble.cutAfter = random() % 100;
        });
        for (auto count = random() % 5; count > 0; --count) {
            Ask(session, asked++);
            if (random() % 2 == 0) Frame();
        }
        ASSERT_TRUE(RunUntil([&] { return answers.size() >= asked; })) << brokenLines;
    }
    sandbox.Do([&] { sandbox.trouble.cutAfter.reset(); });
    for (int frame = 0; frame < 50; ++frame) Frame();
    ASSERT_EQ(answers.size(), asked);
    for (uint32_t i = 0; i < asked; ++i) ASSERT_EQ(answers[i], i);
}

TEST_F(SocketSessionTest, RequestsWaitForTheReconnectionInTheirOrder) {
    SocketSession& session = Connect();
    LogIn(session);  // serial 1
    session.received.Add<LoadCustomDataAckMsg>(this, &SocketSessionTest::OnAnswer);
    session.Disconnect(false);
    for (uint32_t i = 2; i <= 61; ++i) Ask(session, i);  // only the last 50 are cached
    ReconnectWhenTheLineBreaks(session);
    Reconnect();
    ASSERT_TRUE(RunUntil([&] { return answers.size() == 50; }));
    EXPECT_EQ(answers.front(), 12u);
    EXPECT_EQ(answers.back(), 61u);
    session.ResendCachedMessage(61);
    for (int frame = 0; frame < 20; ++frame) Frame();
    EXPECT_EQ(answers.size(), 50u);
}

TEST_F(SocketSessionTest, FailureOfAnAttemptIsReportedOnceAndAnotherMayFollow) {
    ExpectError("Is already connecting");
    ExpectError("Cannot connect to 127.0.0.1:1:");
    SocketSession session("127.0.0.1", 1);  // nothing listens on this port
    std::string outcomes;
    const auto onConnect = Guard(this, [&](bool success) { outcomes += success ? "yes " : "no "; });
    session.Connect(onConnect, false);
    session.Connect(onConnect, false);  // only logs an error, because it is already connecting
    ASSERT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
    EXPECT_EQ(outcomes, "no ");
    session.Connect(onConnect, false);
    session.Disconnect(true);
    for (int frame = 0; frame < 3; ++frame) Frame();
    EXPECT_EQ(outcomes, "no no ");
    EXPECT_FALSE(session.IsConnecting());
}

TEST_F(SocketSessionTest, SurvivesWhatNoServerShouldSend) {
    AllowErrorsOfBrokenLines();
    ExpectError("a packet cannot have the length");
    ExpectError("not exist msgId(65535)");
    ExpectError("cannot read a protocol.SyncTimestampAckMsg");
    frameSeconds = 0;  // otherwise the garbage could be used as the answer to a heartbeat
    const std::string unknownId("\0\0\0\x0C\0\0\0\x63\xFF\xFF\0\0", 12);
    const std::string noMessage("\0\0\0\x0D\0\0\0\x63\x0A\x2F\0\0\xFF", 13);  // invalid body for a SyncTimestampAckMsg
    struct {
        std::string garbage;
        bool ends;
        bool itsSerialCounts = false;
    } const kCases[] = {
        {std::string(12, '\0'), true},
        {std::string("\0\0\0\x0B", 4) + std::string(12, 'x'), true},
        {std::string("\x7F\xFF\xFF\xFF", 4), true},
        {std::string("\xFF\xFF\xFF\xFF", 4), true},
        {unknownId, false},
        {noMessage, false, true},
    };
    for (const auto& test : kCases) {
        SocketSession& session = Connect();
        LogIn(session);
        session.SetCanReconnect(false);
        session.received.Add<LoadCustomDataAckMsg>(this, &SocketSessionTest::OnAnswer);
        answers.clear();
        const uint32_t before = session.LastReceivedPacketSerial();
        sandbox.Do([&] { sandbox.trouble.garbage = test.garbage; });
        Ask(session, 1);
        Ask(session, 2);
        EXPECT_TRUE(RunUntil([&] { return test.ends ? !network.LobbyServer() : answers == std::vector<uint32_t>{2}; }))
            << ToHex(test.garbage);
        if (!test.ends) EXPECT_EQ(session.LastReceivedPacketSerial(), test.itsSerialCounts ? 99 : before + 2);
        network.DisconnectSession(ServerType::LOBBY);
    }
}

TEST_F(SocketSessionTest, AServerThatNeverReadsEndsTheConnection) {
    AllowErrorsOfBrokenLines();
    ExpectError("The server does not read");
    sandbox.Do([&] { sandbox.trouble.deaf = true; });
    SocketSession& session = Connect(ServerType::LOGIN);
    protocol::SaveCustomDataNtfMsg notice;
    notice.add_datas()->set_data(std::string(1 << 20, 'x'));
    for (int i = 0; i < 40; ++i) session.Send(notice, false);
    EXPECT_TRUE(RunUntil([&] { return !network.LoginServer(); }));
}
