#include "net/network_manager.h"

#include "base/log_watch.h"
#include "client/broken_lines.h"
#include "net/network_test.h"

namespace {

struct NetworkManagerTest : NetworkTest {
    std::string events;
    void SetUp() override {
        NetworkTest::SetUp();
        const auto listen = [this](EventType type, const char* name) {
            SystemEventManager::Instance().RegisterEvent(type, this, [this, name](const SystemEvent& event) {
                events += name;
                if (event.IsManuallyDisconnect) events += " manually";
            });
        };
        listen(EventType::DISCONNECTED, "disconnected");
        listen(EventType::TRY_RECONNECT, "try to reconnect");
        listen(EventType::CHAT_DISCONNECTED, "chat disconnected");
    }
    void CutAllLines() {
        sandbox.Do([this] { sandbox.CutAllLines(); });
    }
};

}  // namespace

TEST_F(NetworkManagerTest, TheServerTypeDecidesTheEventAfterALostConnection) {
    AllowErrorsOfBrokenLines();
    struct {
        ServerType type;
        bool canReconnect;
        const char* event;
        bool sessionStays;
    } const kCases[] = {
        {ServerType::LOGIN, false, "disconnected", false},
        {ServerType::LOBBY, false, "disconnected", false},
        {ServerType::LOBBY, true, "try to reconnect", true},
        {ServerType::CHAT, false, "chat disconnected", true},
    };
    for (const auto& test : kCases) {
        SocketSession& session = Connect(test.type);
        session.SetCanReconnect(test.canReconnect);
        EXPECT_EQ(session.ServerTime() != nullptr, test.type != ServerType::LOGIN);
        events.clear();
        CutAllLines();
        EXPECT_TRUE(RunUntil([&] { return !events.empty(); }));
        EXPECT_EQ(events, test.event);
        EXPECT_EQ(network.LoginServer() || network.LobbyServer() || network.ChatServer(), test.sessionStays);
        network.DisconnectAll(true, true);
        Frame();
    }
}

TEST_F(NetworkManagerTest, AServerThatFallsSilentIsGivenUpAfterHalfAMinute) {
    ExpectError("Error code : TimedOut");
    Connect().SetCanReconnect(true);
    sandbox.Do([&] { sandbox.trouble.silent = true; });
    for (int second = 1; second < 30; ++second) Frame(1);
    EXPECT_EQ(events, "");
    for (int second = 0; second < 3; ++second) Frame(1);
    EXPECT_EQ(events, "try to reconnect");
}

TEST_F(NetworkManagerTest, AKickedPlayerIsNotReconnected) {
    AllowErrorsOfBrokenLines();
    ExpectError("Player was kicked");
    SocketSession& session = Connect();
    LogIn(session);
    sandbox.Do([&] {
        protocol::KickNtfMsg notice;
        notice.set_reason(protocol::KickRelogin);
        sandbox.FindPlayer("captain")->Send(notice);
    });
    sandbox.CutAllLines();  // immediately, but the client still receives the reason
    EXPECT_TRUE(RunUntil([&] { return !events.empty(); }));
    EXPECT_EQ(events, "disconnected manually");
}

TEST_F(NetworkManagerTest, AnotherDeviceTakesThePlayerOverAndTheFirstLearnsWhy) {
    AllowErrorsOfBrokenLines();
    ExpectError("reason = KickRelogin");
    LogIn(Connect());
    SocketSession other("127.0.0.1", sandbox.Port());
    other.Connect({}, false);
    EXPECT_TRUE(RunUntil([&] { return other.IsConnected(); }));
    protocol::PlayerLoginReqMsg request;
    request.set_magic_num("magic");
    request.set_acct("captain");
    other.Send(request);
    EXPECT_TRUE(RunUntil([&] { return !events.empty(); }));
    EXPECT_EQ(events, "disconnected manually");
}

TEST_F(NetworkManagerTest, ASecondConnectionOfAKindReconnectsOnlyToTheSameServer) {
    SocketSession* first = &Connect();
    LogIn(*first);
    const auto connectTo = [&](const std::string& host) {
        bool connected = false;
        network.Connect(ServerType::LOBBY, host, sandbox.Port(),
                        Guard(this, [&](bool success) { connected = success; }));
        return RunUntil([&] { return connected; });
    };
    EXPECT_TRUE(connectTo("127.0.0.1"));
    EXPECT_EQ(network.LobbyServer(), first);
    EXPECT_TRUE(first->IsWaitingReconnect());
    EXPECT_TRUE(connectTo("::1"));
    EXPECT_FALSE(network.LobbyServer()->IsWaitingReconnect());
}

TEST_F(NetworkManagerTest, TheProgramEndsWithoutWaitingForItsThreads) {
    AllowErrorsOfBrokenLines();
    Connect();
    network.Connect(ServerType::CHAT, "192.0.2.1", 9, {});        // never answers
    network.Connect(ServerType::LOGIN, "nobody.invalid", 9, {});  // slow DNS look-up
    Frame();
    const auto start = std::chrono::steady_clock::now();
    network.OnApplicationQuit();
    DestroySingletons();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20));  // the threads would take minutes
}
