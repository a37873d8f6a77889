#include "net/packet.h"

#include <fmt/core.h>

#include <stdexcept>
#include <utility>

#include "base/bytes.h"

void AppendPacket(std::string& bytes, const MessagePacket& packet) {
    char header[kPacketHeaderSize] = {};
    WriteTo(header, static_cast<uint32_t>(kPacketHeaderSize + packet.MsgBody.size()));
    WriteTo(header + 4, packet.MsgSerial);
    WriteTo(header + 8, packet.MsgId);
    bytes.append(header, kPacketHeaderSize).append(packet.MsgBody);
}

MessagePacket TakePacket(std::string_view& bytes) {
    const auto length = ReadFrom<uint32_t>(bytes.data());
    const std::string_view body = bytes.substr(kPacketHeaderSize, length - kPacketHeaderSize);
    MessagePacket packet{ReadFrom<uint32_t>(bytes.data() + 4), ReadFrom<uint16_t>(bytes.data() + 8), std::string(body)};
    bytes.remove_prefix(length);
    return packet;
}

char* RawPacketCollector::Room() {
    if (mBytes.size() < mSize + kReadSize) mBytes.resize(mSize + kReadSize);
    return mBytes.data() + mSize;
}

std::string RawPacketCollector::Add(size_t count) {
    mSize += count;
    size_t whole = 0;
    while (mSize - whole >= sizeof(uint32_t)) {
        const auto length = ReadFrom<uint32_t>(mBytes.data() + whole);
        if (length < kPacketHeaderSize || length > kMaxPacketSize)
            throw std::runtime_error(fmt::format("a packet cannot have the length {}", length));
        if (mSize - whole < length) {
            if (whole == 0) mBytes.reserve(length + kReadSize);  // avoids reallocations while the packet arrives
            break;
        }
        whole += length;
    }
    if (whole == 0) return {};
    std::string rest(mBytes, whole, mSize - whole);
    mBytes.resize(whole);
    mSize = rest.size();
    return std::exchange(mBytes, std::move(rest));
}
