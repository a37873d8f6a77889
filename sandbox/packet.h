// A message in its transmitted form.
#pragma once

#include <cstdint>
#include <string>

#include "base/message_id.h"

namespace sandbox {

struct Packet {
    uint32_t serial = 0;
    uint16_t id = 0;
    std::string body;
};

template <class Message>
Packet ToPacket(const Message& message) {
    return {0, kMessageId<Message>, message.SerializeAsString()};
}

}  // namespace sandbox
