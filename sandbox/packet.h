// A message as it travels.
#pragma once

#include <cstdint>
#include <string>

#include "protocol/message_ids.h"

namespace sandbox {

struct Packet {
    uint32_t serial = 0;
    uint16_t id = 0;
    std::string body;
};

template <class Message>
Packet ToPacket(const Message& message) {
    static_assert(kMessageId<Message> != 0, "this message has no id: it only travels inside of others");
    return {0, kMessageId<Message>, message.SerializeAsString()};
}

}  // namespace sandbox
