// Packets between client and game servers: a header and one encoded message.
//
//     0  4 bytes  length of the whole packet
//     4  4 bytes  serial number, counted by the sender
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
inline constexpr size_t kMaxPacketSize = 16 << 20;  // much larger than any valid packet

struct MessagePacket {
    uint32_t MsgSerial = 0;
    uint16_t MsgId = 0;
    std::string MsgBody;
};

void AppendPacket(std::string& bytes, const MessagePacket& packet);

// Removes and returns the first packet. The bytes must consist of complete packets.
MessagePacket TakePacket(std::string_view& bytes);

// Splits incoming bytes at packet boundaries.
class RawPacketCollector {
public:
    static constexpr size_t kReadSize = 16384;

    char* Room();  // buffer for the next kReadSize bytes

    // Returns all packets completed by these bytes, or an empty string. Throws for an invalid length, after which the
    // stream is unusable.
    std::string Add(size_t count);

private:
    std::string mBytes;
    size_t mSize = 0;  // number of bytes received
};
