// Tests the bytes that a session sends, and its memory use for long messages.

#include <thread>

#include "client/broken_lines.h"
#include "net/frame_test.h"
#include "net/socket_session.h"
#include "net/tcp_listener.h"
#include "protocol/player/connection.pb.h"
#include "protocol/player/custom_data.pb.h"

extern "C" [[gnu::weak]] int __sanitizer_install_malloc_and_free_hooks(void (*)(const volatile void*, size_t),
                                                                       void (*)(const volatile void*));

namespace {

constexpr size_t kLong = 1 << 20;

// Number of allocations large enough for a long message.
std::atomic<int> longBlocks = 0;
void CountLongBlocks(const volatile void*, size_t size) { longBlocks += size >= kLong; }

struct SessionPacketsTest : FrameTest {
    TcpListener listener;
    SocketSession session{"127.0.0.1", listener.port};
    int server = -1;
    RawPacketCollector collector;

    void SetUp() override {
        AllowErrorsOfBrokenLines();  // the server closes first
        session.SetEnableServerTimeSync(false);
        Connect(false);
    }
    void TearDown() override {
        close(server);
        FrameTest::TearDown();
    }
    void Update() override { session.Update(); }

    void Connect(bool isReconnect) {
        if (server >= 0) close(server);
        session.Connect({}, isReconnect);
        server = accept(listener.fd, nullptr, nullptr);
        ASSERT_TRUE(RunUntil([&] { return session.IsConnected(); }));
    }

    // Returns the next complete packets.
    std::string Receive() {
        std::string packets;
        while (packets.empty()) {
            const ssize_t count = recv(server, collector.Room(), RawPacketCollector::kReadSize, 0);
            if (count <= 0) return {};
            packets = collector.Add(count);
        }
        return packets;
    }
    void ExpectSerials(const std::vector<uint32_t>& expected) {
        std::vector<uint32_t> serials;
        while (serials.size() < expected.size()) {
            const std::string packets = Receive();
            ASSERT_FALSE(packets.empty());
            for (std::string_view rest = packets; !rest.empty();) serials.push_back(TakePacket(rest).MsgSerial);
        }
        EXPECT_EQ(serials, expected);
    }
};

}  // namespace

TEST_F(SessionPacketsTest, OnlyGamePacketsAreNumberedAndResentAfterAReconnection) {
    const protocol::LoadCustomDataReqMsg request;
    const protocol::SyncTimestampReqMsg heartBeat;
    session.Send(heartBeat, false);
    session.Send(request);
    session.Send(request);
    session.Send(heartBeat, false);
    ExpectSerials({0, 1, 2, 2});

    session.Disconnect(false);
    session.Send(request);
    Connect(true);
    session.Send(request);
    session.Send(heartBeat, false);
    ExpectSerials({4});
    session.OnReconnected();
    session.ResendCachedMessage(1);
    session.Send(request);
    ExpectSerials({2, 3, 4, 5});
}

TEST_F(SessionPacketsTest, ALongMessageIsCopiedAtMostTwice) {
    if (!__sanitizer_install_malloc_and_free_hooks) GTEST_SKIP() << "only a sanitizer can count the blocks";
    __sanitizer_install_malloc_and_free_hooks(CountLongBlocks, [](const volatile void*) {});
    protocol::SaveCustomDataNtfMsg notice;
    notice.add_datas()->set_data(std::string(kLong, 'x'));

    std::thread reader([this] {
        char bytes[65536];
        for (size_t count = 0; count < kLong;) count += std::max<ssize_t>(recv(server, bytes, sizeof bytes, 0), 0);
    });
    longBlocks = 0;
    session.Send(notice);
    reader.join();
    EXPECT_LE(longBlocks, 1 + 2);  // the encoded message and its copies

    std::string packet;
    AppendPacket(packet, {1, kMessageId<protocol::SaveCustomDataNtfMsg>, notice.SerializeAsString()});
    size_t received = 0;
    session.received.Add<protocol::SaveCustomDataNtfMsg>(
        this, [&](const protocol::SaveCustomDataNtfMsg& message) { received = message.datas(0).data().size(); });
    longBlocks = 0;
    std::thread writer([&] { EXPECT_EQ(write(server, packet.data(), packet.size()), ssize_t(packet.size())); });
    EXPECT_TRUE(RunUntil([&] { return received == kLong; }));
    writer.join();
    EXPECT_LE(longBlocks, 2 + 2);  // the received bytes, their copies and the decoded message
}
