/*
 * Plays the server for a channel that uses TCP and UDP side by side, and checks order, duplicates,
 * the opening of UDP, loss reports and invalid input. TCP connects first; UDP carries messages
 * only after a key has gone over TCP, come back over UDP and been confirmed there. In each frame
 * the fixture collects what arrives on either connection, so tests send packets and run frames
 * until the logs or the channel's state match. Messages carry a serial, which lets the channel
 * merge both connections into one sequence.
 */
#include "spare/channels/dual_channel.h"

#include "base/bytes.h"
#include "base/log_watch.h"
#include "net/frame_test.h"
#include "net/socket_errors.h"
#include "net/tcp_listener.h"
#include "net/udp_socket.h"

namespace {

const std::string kKey("\x01\x02\x03\x04");

// The server's side. Logs messages from both connections as hexadecimal "id body".
struct DualChannelTest : FrameTest {
    TcpListener listener;
    // Uses the number of the TCP port, so the listener has to be declared first.
    UdpSocket udp{listener.port};
    int tcp = -1;
    RawPacketCollector collector;
    std::vector<std::string> overTcp, overUdp;
    bool hasUdp = false;

    std::vector<uint32_t> received;  // serials
    std::vector<int> errors;
    bool connected = false;
    std::optional<DualChannel> channel;

    void SetUp() override {
        frameSeconds = 0;  // nothing is repeated while a test waits
        channel.emplace("127.0.0.1", udp.port,
                        DualChannel::Owner{Guard(this, [this](bool success) { connected = success; }),
                                           Guard(this, &DualChannelTest::OnReceive),
                                           Guard(this, [this](int error) { errors.push_back(error); })});
        // The connection may already be waiting in the listener's queue; otherwise this call
        // blocks until the client connects.
        tcp = accept(listener.fd, nullptr, nullptr);
        ASSERT_TRUE(RunUntil([&] { return connected; }));
        // The socket can answer only after a datagram has told it where the client is.
        ASSERT_TRUE(RunUntil([&] { return hasUdp; }));
    }
    void TearDown() override {
        // The channel goes first, so it does not see the server's side closing.
        channel.reset();
        close(tcp);
        FrameTest::TearDown();
    }

    void OnReceive(const MessagePacket& packet) {
        // The serial at the end of the body has been cut off and put into MsgSerial.
        EXPECT_EQ(packet.MsgBody, "body");
        received.push_back(packet.MsgSerial);
    }

    static void Note(std::vector<std::string>& log, std::string_view packets) {
        // TakePacket shortens the view by one packet at a time, since a single read may hold
        // several.
        while (!packets.empty()) {
            const MessagePacket packet = TakePacket(packets);
            log.push_back(std::to_string(packet.MsgId) + " " + ToHex(packet.MsgBody));
        }
    }
    void Update() override {
        while (const auto datagram = udp.Receive()) {
            hasUdp = true;
            // Datagrams of eight bytes are answered here and kept out of the log, so the tests can
            // count the others exactly.
            if (datagram->size() == 8) udp.Answer(std::string("\0\0\0\x08\0\0\xEA\x62", 8));
            else Note(overUdp, *datagram);
        }
        // Does not block: without data the result is not positive and the frame simply goes on.
        const ssize_t count = recv(tcp, collector.Room(), RawPacketCollector::kReadSize, MSG_DONTWAIT);
        if (count > 0) Note(overTcp, collector.Add(count));
    }

    void Send(bool isUdp, const MessagePacket& packet) const {
        std::string bytes;
        AppendPacket(bytes, packet);
        if (isUdp) udp.Answer(bytes);
        else EXPECT_EQ(send(tcp, bytes.data(), bytes.size(), 0), static_cast<ssize_t>(bytes.size()));
    }
    void SendMessage(bool isUdp, uint32_t number) const {
        std::string body = "body";
        // The serial travels as the last four bytes of the body.
        AppendTo(body, number);
        Send(isUdp, {number, 7, body});
    }
    void OpenUdp() {
        // The opening in its three steps: the key goes out over TCP, the client returns it five
        // times over UDP, and a confirmation over UDP ends it.
        Send(false, {0, 60010, kKey});
        ASSERT_TRUE(RunUntil([&] { return overUdp.size() == 5; }));
        EXPECT_EQ(overUdp, std::vector<std::string>(5, "60011 01020304"));
        Send(true, {0, 60012, ""});
        ASSERT_TRUE(RunUntil([&] { return channel->IsInitialzed(); }));
        // Tests that open UDP this way start with an empty UDP log.
        overUdp.clear();
    }
};

}  // namespace

TEST_F(DualChannelTest, DeliversEachMessageOnceAndInOrder) {
    constexpr bool kUdp = true, kTcp = false;
    // Eleven packets carry seven serials, partly out of order and on both connections: 3 arrives
    // three times, 1 and 2 twice.
    const std::pair<bool, uint32_t> kMessages[] = {{kUdp, 3}, {kUdp, 1}, {kTcp, 1}, {kUdp, 3}, {kTcp, 4}, {kTcp, 2},
                                                   {kUdp, 2}, {kUdp, 6}, {kTcp, 3}, {kUdp, 5}, {kTcp, 7}};
    for (const auto& [isUdp, number] : kMessages) SendMessage(isUdp, number);
    EXPECT_TRUE(RunUntil([&] { return received.size() == 7; }));
    // More frames, so that a duplicate delivered late would still be noticed.
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_EQ(received, (std::vector<uint32_t>{1, 2, 3, 4, 5, 6, 7}));

    // The traffic counter includes the duplicates that were dropped.
    EXPECT_TRUE(RunUntil([&] { return channel->IncomingCnt() == 11; }));
    channel->Send({1, 7, "a"});
    EXPECT_EQ(channel->OutgoCnt(), 1u);
    channel->ResetTraffic();
    EXPECT_EQ(channel->IncomingCnt() + channel->OutgoCnt(), 0u);
}

TEST_F(DualChannelTest, SendsOverTcpAndUdpOnceUdpIsOpen) {
    // Sent before UDP is open, so it goes over TCP alone.
    channel->Send({1, 7, "a"});
    OpenUdp();
    channel->Send({2, 7, "b"});
    channel->Send({3, 7, std::string(5000, 'c')});  // too long for a datagram
    const auto messages = [&] {
        // Other packets, such as loss reports, share the TCP log and must not be counted.
        return std::ranges::count_if(overTcp, [](auto& line) { return line.starts_with("7 "); });
    };
    EXPECT_TRUE(RunUntil([&] { return messages() == 3 && !overUdp.empty(); }));
    // "a" is 61 in hexadecimal, followed by the serial 1 in four bytes.
    EXPECT_EQ(overTcp[0], "7 6100000001");
    EXPECT_EQ(overUdp, std::vector<std::string>{"7 6200000002"});
}

TEST_F(DualChannelTest, SendsItsKeyUntilTheServerConfirms) {
    Send(false, {0, 60010, kKey});
    ASSERT_TRUE(RunUntil([&] { return overUdp.size() == 5; }));
    // Just over three seconds without a confirmation make the client send its key five more times.
    Frame(3.1);
    Frame(0);
    ASSERT_TRUE(RunUntil([&] { return overUdp.size() == 10; }));
    Send(false, {0, 60012, ""});  // ignored over TCP
    for (int i = 0; i < 50; ++i) Frame();
    EXPECT_FALSE(channel->IsInitialzed());
    Send(true, {0, 60012, ""});
    ASSERT_TRUE(RunUntil([&] { return channel->IsInitialzed(); }));
    Frame(3.1);
    for (int i = 0; i < 50; ++i) Frame();
    // After the confirmation, another pause of the same length brings no further keys.
    EXPECT_EQ(overUdp.size(), 10u);
}

TEST_F(DualChannelTest, BothSidesReportReceivedPackets) {
    OpenUdp();
    ASSERT_TRUE(RunUntil([&] { return !overTcp.empty(); }));
    // Shares are given in ten-thousandths: hexadecimal 1388 is 5000, and 1F40 below is 8000.
    EXPECT_TRUE(overTcp[0].starts_with("60013 1388")) << overTcp[0];  // half of them
    // The last four bytes number the reports, so the next one ends with 2.
    EXPECT_TRUE(overTcp[0].ends_with("00000001")) << overTcp[0];
    for (uint32_t i = 1; i <= 3; ++i) SendMessage(true, i);
    ASSERT_TRUE(RunUntil([&] { return received.size() == 3; }));
    Frame(3.1);
    ASSERT_TRUE(RunUntil([&] { return overTcp.size() == 2; }));
    EXPECT_TRUE(overTcp[1].starts_with("60013 1F40")) << overTcp[1];  // four out of five
    EXPECT_TRUE(overTcp[1].ends_with("00000002")) << overTcp[1];

    // The length is passed because the text starts with a zero byte, which would otherwise end it.
    Send(false, {0, 60018, std::string("\0\x4B", 2)});  // 75 test packets received
    ASSERT_TRUE(RunUntil([&] { return channel->GetResendCount() == 6; }));
    Send(true, {0, 60013, std::string("\x13\x88tickcnt.")});
    // The answer goes once over TCP and as often over UDP as the resend count says, here 6 times.
    EXPECT_TRUE(RunUntil([&] { return overTcp.size() == 3 && overUdp.size() == 6; }));
    // The eight bytes after the share come back unchanged; this is "tickcnt." in hexadecimal.
    EXPECT_EQ(overTcp[2], "60014 7469636B636E742E");
    EXPECT_EQ(overUdp, std::vector<std::string>(6, overTcp[2]));
}

TEST_F(DualChannelTest, IgnoresInvalidMessages) {
    ExpectError("of the dual channel is too short");
    // One byte is too short for these packets, and 65535 is an unknown id. Each is tried on both
    // connections.
    for (const uint16_t id : {1, 60010, 60013, 60014, 60018, 65535})
        for (const bool isUdp : {false, true}) Send(isUdp, {0, id, "x"});
    SendMessage(false, 1);
    // A valid message still gets through, so the invalid ones did not end the connection.
    EXPECT_TRUE(RunUntil([&] { return received.size() == 1; }));
    EXPECT_TRUE(errors.empty());
    // Serials 3 to 1026 have to wait, because 2 is still missing.
    for (uint32_t number = 3; number < 3 + 1024; ++number) SendMessage(false, number);  // the maximum that may wait
    SendMessage(false, 1);                                                              // a duplicate doesn't count
    SendMessage(false, 2);
    // Serial 2 releases the whole queue: 1, 2 and the 1024 that waited make 1026.
    EXPECT_TRUE(RunUntil([&] { return received.size() == 3 + 1024 - 1; }));
    EXPECT_TRUE(errors.empty());
    // Serial 1027 is left out, so these can only pile up until the limit is passed. The bound of
    // 4000 ends the loop if no error comes.
    for (uint32_t number = 1028; errors.empty() && number < 4000; ++number) {  // the previous message is lost
        SendMessage(false, number);
        // Lets the client read after each message, so that the loop stops soon after the error.
        Frame();
    }
    ASSERT_TRUE(RunUntil([&] { return !errors.empty(); }));
    EXPECT_EQ(errors[0], kSocketNoBufferSpace);
}
