#include "spare/channels/udp_channel.h"

#include "base/bytes.h"
#include "base/log_watch.h"
#include "net/frame_test.h"
#include "net/udp_socket.h"

namespace {

const std::string kRequest("\0\0\0\x08\0\0\xEA\x61", 8);
const std::string kAnswer("\0\0\0\x08\0\0\xEA\x62", 8);

std::string Packet(uint16_t id, const std::string& body) {
    std::string bytes;
    AppendPacket(bytes, {0, id, body});
    return bytes;
}

struct UdpChannelTest : FrameTest {
    UdpSocket server;
    std::vector<bool> outcomes;
    std::vector<int> errors;
    std::string received;
    std::optional<UChannel> channel;

    UdpChannelTest() {
        channel.emplace("127.0.0.1", server.port,
                        ChannelOwner{Guard(this, [this](bool success) { outcomes.push_back(success); }),
                                     Guard(this, [this](std::string_view packets) { received += packets; }),
                                     Guard(this, [this](int error) { errors.push_back(error); })});
    }

    std::string Next() {
        std::optional<std::string> datagram;
        EXPECT_TRUE(RunUntil([&] { return (datagram = server.Receive()).has_value(); }));
        return datagram.value_or("");
    }
    void Connect() {
        EXPECT_EQ(Next(), kRequest);
        server.Answer(kAnswer);
        ASSERT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
        EXPECT_TRUE(channel->IsConnected());
    }
};

}  // namespace

TEST_F(UdpChannelTest, SendsAPacketAsOftenAsAsked) {
    channel->Send({0, 1, "too early"});
    Connect();
    channel->Send({0, 7, "three"}, 3);
    channel->Send({0, 8, "one"});
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Next(), Packet(7, "three"));
    EXPECT_EQ(Next(), Packet(8, "one"));
}

TEST_F(UdpChannelTest, FindsPacketsInPartialAndInvalidData) {
    ExpectError("a packet cannot have the length");
    Connect();
    const std::string longPacket = Packet(2, std::string(30000, 'x'));
    const std::string begin = longPacket.substr(0, 15000);
    struct {
        const char* what;
        std::vector<std::string> datagrams;
        std::string packets;
    } const kCases[] = {
        {"a handshake that was answered twice", {kAnswer}, ""},
        {"several packets at once", {Packet(1, "a") + Packet(1, "b")}, Packet(1, "a") + Packet(1, "b")},
        {"a packet in parts", {begin, longPacket.substr(15000)}, longPacket},
        {"a packet that lacks a part", {begin}, ""},
        {"an empty datagram", {""}, ""},
        {"garbage", {"garbage of any kind"}, ""},
    };
    for (const auto& test : kCases) {
        received.clear();
        for (const std::string& datagram : test.datagrams) server.Answer(datagram);
        const std::string last = Packet(9, test.what);
        server.Answer(last);
        EXPECT_TRUE(RunUntil([&] { return received.ends_with(last); })) << test.what;
        EXPECT_TRUE(received == test.packets + last) << test.what;
    }
    EXPECT_TRUE(errors.empty());
}

TEST_F(UdpChannelTest, GivesUpAfterTenWrongAnswers) {
    const std::string wrong[] = {
        std::string("\0\0\0\x0C\0\0\xEA\x62", 8), kRequest, kAnswer + "x", kAnswer.substr(0, 7), "",
    };
    for (int i = 0; i < 10; ++i) {
        EXPECT_EQ(Next(), kRequest);
        EXPECT_TRUE(outcomes.empty());
        server.Answer(wrong[i % std::size(wrong)]);
    }
    EXPECT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
    EXPECT_EQ(outcomes, std::vector{false});
    EXPECT_FALSE(server.Receive());
}

TEST_F(UdpChannelTest, IgnoresOtherSendersThanTheServer) {
    EXPECT_EQ(Next(), kRequest);
    UdpSocket stranger;
    stranger.from = server.from;
    stranger.Answer(kAnswer);
    for (int i = 0; i < 200; ++i) Frame();
    EXPECT_TRUE(outcomes.empty());
    server.Answer(kAnswer);
    EXPECT_TRUE(RunUntil([&] { return !outcomes.empty(); }));
}

TEST_F(UdpChannelTest, GoesOnAfterAnError) {
    ExpectError("Connection refused");
    Connect();
    const auto listenOnlyTo = [&](const Address& peer) {  // don't close the port, because another process could get it
        ASSERT_EQ(connect(server.fd, reinterpret_cast<const sockaddr*>(&peer.address), peer.length), 0);
    };
    const Address client = server.from;
    listenOnlyTo(server.OwnAddress());
    channel->Send({0, 1, "nobody listens"});
    ASSERT_TRUE(RunUntil([&] { return !errors.empty(); }));
    EXPECT_EQ(errors[0], 10061);
    listenOnlyTo(client);
    channel->Send({0, 2, "somebody listens"});
    EXPECT_EQ(Next(), Packet(2, "somebody listens"));
}
