#include "spare/channels/kcp_channel.h"

#include <map>
#include <random>

#include "base/bytes.h"
#include "base/log_watch.h"
#include "net/frame_test.h"
#include "net/udp_socket.h"

namespace {

template <class T>
T Read(std::string_view datagram, size_t offset) {
    return ReadFrom<T>(datagram.data() + offset, std::endian::little);
}

// One peer: a socket with its channels, behind a network that loses, duplicates and reorders datagrams.
struct Side : Tracked {
    UdpSocket socket;
    std::mt19937 random{1};
    int trouble = 0;  // percentage of datagrams
    uint32_t nextId;
    std::map<uint32_t, std::unique_ptr<KChannel>> channels;  // by the peer's id, or 0 while it is unknown
    std::vector<std::string> received;
    std::vector<int> errors;
    std::vector<std::string> late;

    explicit Side(uint32_t firstId) : nextId(firstId) {}

    KChannel::Owner Owner() {
        return {Guard(this, [this](std::string_view message) { received.emplace_back(message); }),
                Guard(this, [this](int error) { errors.push_back(error); })};
    }
    KChannel& Connect(const UdpSocket& to) {
        auto& channel = channels[0];
        channel = std::make_unique<KChannel>(nextId++, socket.fd, to.OwnAddress(), Owner());
        return *channel;
    }
    KChannel* Only() { return channels.empty() ? nullptr : channels.begin()->second.get(); }

    void Handle(const std::string& datagram) {
        const auto from = Read<uint32_t>(datagram, 1);
        switch (KcpProtocalType(datagram[0])) {
            case KcpProtocalType::SYN:
                if (!channels.contains(from))
                    channels[from] = std::make_unique<KChannel>(nextId++, from, socket.fd, socket.from, Owner());
                break;
            case KcpProtocalType::ACK: Only()->HandleConnnect(from); break;
            case KcpProtocalType::FIN: Only()->Disconnect(Read<int32_t>(datagram, 9)); break;
            case KcpProtocalType::MSG: Only()->HandleRecv(std::string_view(datagram).substr(5)); break;
        }
    }
    void Update() {
        while (auto datagram = socket.Receive()) {
            const int luck = static_cast<int>(random() % 100);
            if (luck < trouble) late.push_back(*datagram);
            else Handle(*datagram);
            if (luck < trouble / 2) late.pop_back();
            else if (luck >= 100 - trouble / 2) Handle(*datagram);
        }
        if (random() % 4 == 0)
            for (const auto& datagram : std::exchange(late, {})) Handle(datagram);
        for (const auto& [id, channel] : channels) channel->Update();
    }
};

struct KcpChannelTest : FrameTest {
    Side client{100}, server{200};
    KcpChannelTest() { frameSeconds = 0.001; }
    void Update() override {
        client.Update();
        server.Update();
    }
};

}  // namespace

TEST_F(KcpChannelTest, EveryMessageArrivesOnceAndInOrder) {
    client.trouble = server.trouble = 20;
    KChannel& channel = client.Connect(server.socket);
    std::vector<std::string> up, down;
    for (int i = 0; i < 500; ++i) {
        if (i == 10) ASSERT_TRUE(RunUntil([&] { return server.Only() && server.Only()->IsConnected(); }));
        up.emplace_back(i % 100 == 0 ? 65535 : 1 + i, static_cast<char>(i));
        channel.Send(up.back());
        if (i >= 10) {
            down.emplace_back(1 + i, static_cast<char>(-i));
            server.Only()->Send(down.back());
        }
        Frame();
    }
    EXPECT_TRUE(RunUntil([&] { return server.received.size() >= up.size() && client.received.size() >= down.size(); }));
    EXPECT_TRUE(server.received == up);
    EXPECT_TRUE(client.received == down);
    EXPECT_TRUE(client.errors.empty() && server.errors.empty());
}

TEST_F(KcpChannelTest, BothSidesStayConnectedWithoutMessages) {
    client.Connect(server.socket);
    EXPECT_TRUE(RunUntil([&] { return server.Only() && server.Only()->IsConnected(); }));
    EXPECT_TRUE(client.Only()->IsConnected());
    for (int i = 0; i < 12; ++i) Frame(1);
    EXPECT_TRUE(client.errors.empty() && server.errors.empty());
}

TEST_F(KcpChannelTest, TellsTheOtherSideWhenItEnds) {
    client.Connect(server.socket);
    ASSERT_TRUE(RunUntil([&] { return server.Only() && server.Only()->IsConnected(); }));
    client.channels.clear();
    ASSERT_TRUE(RunUntil([&] { return server.errors.size() == 4; }));  // sent four times, because some may get lost
    EXPECT_EQ(server.errors, std::vector<int>(4, 0));
}

TEST_F(KcpChannelTest, TheOwnerMayDestroyAChannelInItsErrorCallback) {
    ExpectError("Reliable UDP");
    client.Connect(server.socket);
    ASSERT_TRUE(RunUntil([&] { return server.Only() && server.Only()->IsConnected(); }));
    int errors = 0;
    std::unique_ptr<KChannel> channel;
    channel = std::make_unique<KChannel>(7, 8, -1, server.socket.OwnAddress(),
                                         KChannel::Owner{{}, Guard(this, [&](int error) {
                                                             EXPECT_EQ(error, ERR_SocketCantSend);
                                                             ++errors;
                                                             channel.reset();
                                                         })});
    channel->HandleRecv("");
    for (int i = 0; i < 50; ++i) channel->Send(std::string(400, 'x'));
    Frame();
    Clock::Instance().StepFrame(1);
    channel->Update();
    EXPECT_FALSE(channel);
    EXPECT_EQ(errors, 1);
}

TEST_F(KcpChannelTest, ReportsConnectionErrors) {
    UdpSocket silent;
    client.Connect(silent);
    for (int i = 0; i < 105; ++i) Frame(0.1);
    EXPECT_EQ(client.errors.front(), ERR_KcpCantConnect);
    client.channels.clear();
    int requests = 0;
    while (const auto datagram = silent.Receive()) {
        EXPECT_EQ(ToHex(*datagram), "0164000000");
        ++requests;
    }
    EXPECT_NEAR(requests, 20, 3);
    client.errors.clear();

    client.Connect(server.socket);
    ASSERT_TRUE(RunUntil([&] { return server.Only() && server.Only()->IsConnected(); }));
    for (int i = 0; i < 514; ++i) client.Only()->Send("nobody answers these");
    EXPECT_EQ(client.errors, std::vector<int>{ERR_KcpWaitSendSizeTooLarge});
    ASSERT_TRUE(RunUntil([&] { return server.received.size() == 513; }));
    client.Only()->Send("");
    ASSERT_TRUE(RunUntil([&] { return !server.errors.empty(); }));
    EXPECT_EQ(server.errors, std::vector<int>{10052});
}
