#include "net/packet.h"

#include <gtest/gtest.h>

#include <random>

#include "base/bytes.h"

namespace {

// Splits the bytes into pieces of random length, like a network.
std::string Collect(RawPacketCollector& collector, std::string_view bytes, size_t longestPiece) {
    static std::mt19937 random(1);
    std::string packets;
    while (!bytes.empty()) {
        const size_t count = bytes.copy(collector.Room(), 1 + random() % longestPiece);
        packets += collector.Add(count);
        bytes.remove_prefix(count);
    }
    return packets;
}

}  // namespace

TEST(Packet, TheLengthIncludesTheHeader) {
    std::string bytes;
    AppendPacket(bytes, {0x01020304, 40000, "ab"});
    AppendPacket(bytes, {5, 6, ""});
    EXPECT_EQ(ToHex(bytes),
              "0000000E010203049C4000006162"
              "0000000C0000000500060000");
    std::string_view rest = bytes;
    const MessagePacket first = TakePacket(rest);
    EXPECT_EQ(first.MsgSerial, 0x01020304u);
    EXPECT_EQ(first.MsgId, 40000);
    EXPECT_EQ(first.MsgBody, "ab");
    EXPECT_EQ(TakePacket(rest).MsgBody, "");
    EXPECT_TRUE(rest.empty());
}

TEST(Packet, IsFoundHoweverTheBytesAreCut) {
    std::string bytes;
    for (uint32_t i = 0; i < 300; ++i)
        AppendPacket(bytes, {i, 7, std::string(i % 100 == 99 ? 200'000 : i % 7, static_cast<char>(i))});
    for (const size_t longestPiece : {size_t{3}, size_t{40}, RawPacketCollector::kReadSize}) {
        RawPacketCollector collector;
        EXPECT_TRUE(Collect(collector, bytes, longestPiece) == bytes) << longestPiece;
        EXPECT_EQ(Collect(collector, bytes.substr(0, 11), longestPiece), "");  // incomplete packet
        EXPECT_EQ(ToHex(Collect(collector, bytes.substr(11, 1), longestPiece)), "0000000C0000000000070000");
    }
}

TEST(Packet, InvalidLengthsAreRefused) {
    for (const uint32_t length : {0u, 3u, 11u, uint32_t{kMaxPacketSize} + 1, 0x7FFFFFFFu, 0x80000000u, 0xFFFFFFFFu}) {
        std::string bytes;
        AppendTo(bytes, length);
        RawPacketCollector collector;
        EXPECT_THROW(Collect(collector, bytes, 4), std::runtime_error) << length;
    }
}
