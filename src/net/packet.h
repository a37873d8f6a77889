// What travels on a connection to a game server: a header and one encoded message.
//
//     0  4 bytes  length of the whole packet
//     4  4 bytes  serial of the sender
//     8  2 bytes  message id
//    10  2 bytes  always zero
//    12           the message
//
// All numbers are big-endian.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

inline constexpr size_t kPacketHeaderSize = 12;
inline constexpr size_t kMaxPacketSize = 16 << 20;  // far beyond any real one: a longer one is garbage

struct MessagePacket {
    uint32_t MsgSerial = 0;
    uint16_t MsgId = 0;
    std::string MsgBody;  // the encoded message
};

void AppendPacket(std::string& bytes, const MessagePacket& packet);

// Takes the first packet off bytes that hold whole packets only.
MessagePacket TakePacket(std::string_view& bytes);

// Cuts the bytes that arrive on a connection after whole packets.
class RawPacketCollector {
public:
    static constexpr size_t kReadSize = 16384;

    char* Room();  // where the next kReadSize bytes may be written

    // All packets that are complete with these bytes; empty while one is under way. Throws for a length that no packet
    // has: what follows makes no sense any more.
    std::string Add(size_t count);

private:
    std::string mBytes;
    size_t mSize = 0;  // bytes that have arrived; the rest is room
};
