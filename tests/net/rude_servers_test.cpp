// Tests servers that hang up or send too much.
#include "base/log_watch.h"
#include "net/frame_test.h"
#include "net/network_manager.h"
#include "net/tcp_listener.h"
#include "protocol/player/custom_data.pb.h"

namespace {

struct RudeServers : FrameTest {
    TcpListener listener;
    NetworkManager& network = NetworkManager::Instance();

    void Update() override {
        network.Update();
        SystemEventManager::Instance().Update();
    }

    // Returns the server's end of the connection.
    int Connect(ServerType type) {
        bool connected = false;
        network.Connect(type, "127.0.0.1", listener.port, Guard(this, [&](bool success) { connected = success; }));
        EXPECT_TRUE(RunUntil([&] { return connected; }));
        return accept(listener.fd, nullptr, nullptr);
    }
};

}  // namespace

TEST_F(RudeServers, ALoginServerMayHangUpOnceTheLobbyIsCalled) {
    const int login = Connect(ServerType::LOGIN);
    bool isInLobby = false;
    network.LoginServer()->received.Add<protocol::LoadCustomDataAckMsg>(this, [&] {
        network.Connect(ServerType::LOBBY, "127.0.0.1", listener.port,
                        Guard(this, [&](bool success) { isInLobby = success; }));
    });
    std::string lastAnswer;
    AppendPacket(lastAnswer, {1, kMessageId<protocol::LoadCustomDataAckMsg>, ""});
    send(login, lastAnswer.data(), lastAnswer.size(), 0);
    close(login);
    ASSERT_TRUE(RunUntil([&] { return !network.LoginServer() || !network.LoginServer()->IsConnected(); }));
    ASSERT_TRUE(network.LobbyServer());
    EXPECT_TRUE(RunUntil([&] { return isInLobby; }));
}

TEST_F(RudeServers, ALobbyThatAlwaysHangsUpIsCalledOnceASecond) {
    ExpectError("Socket error occured on Server LOBBY");
    std::vector<double> calls;
    SystemEventManager::Instance().RegisterEvent(EventType::TRY_RECONNECT, this, [&] {
        calls.push_back(Clock::Instance().real.Now());
        network.ReconnectSession(ServerType::LOBBY, {});
    });
    const auto hangUp = [&](int server) {
        frameSeconds = 0;  // stops the time until the client notices
        EXPECT_TRUE(RunUntil([&] { return network.LobbyServer()->IsConnected(); }));
        close(server);
        EXPECT_TRUE(RunUntil([&] { return !network.LobbyServer()->IsConnected(); }));
    };
    frameSeconds = 0;
    Clock::Instance().timeScale = 10;  // the game speed must not matter
    const int first = Connect(ServerType::LOBBY);
    network.LobbyServer()->SetCanReconnect(true);
    hangUp(first);
    for (int i = 0; i < 2; ++i) {
        hangUp(accept(listener.fd, nullptr, nullptr));
        for (int frame = 0; frame < 4; ++frame) Frame(0.25);
        ASSERT_EQ(calls.size(), i + 2u);
    }
    hangUp(accept(listener.fd, nullptr, nullptr));
    network.StartLogout(true);  // while the next reconnection is pending
    Frame(2);
    EXPECT_EQ(calls, (std::vector<double>{0, 1, 2}));
}

TEST_F(RudeServers, AFloodWaitsAtTheServerAndNothingOfItIsLost) {
    constexpr uint32_t kMessages = 1500;  // 64 KB each
    const int server = Connect(ServerType::LOBBY);
    uint32_t sent = 0, handled = 0;
    network.LobbyServer()->received.Add<protocol::LoadCustomDataAckMsg>(
        this, [&](const protocol::LoadCustomDataAckMsg& message) { EXPECT_EQ(message.seq_id(), handled++); });
    protocol::LoadCustomDataAckMsg message;
    message.add_datas()->set_data(std::string(64 << 10, 'x'));
    std::string rest;
    const auto flood = [&] {
        while (!rest.empty() || sent < kMessages) {
            if (rest.empty()) {
                message.set_seq_id(sent++);
                AppendPacket(rest, {sent, kMessageId<decltype(message)>, message.SerializeAsString()});
            }
            const ssize_t count = send(server, rest.data(), rest.size(), MSG_DONTWAIT);
            if (count <= 0) return;
            rest.erase(0, count);
        }
    };
    for (int i = 0; i < 500; ++i) {  // the game doesn't handle messages for a while
        flood();
        RunPosted();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_LT(network.LobbyServer()->LastReceivedPacketSerial(), 100u);  // limit: 4 MB in the queue and 1 MB in transit
    EXPECT_TRUE(RunUntil([&] { return flood(), handled == kMessages; }));
    close(server);
}
