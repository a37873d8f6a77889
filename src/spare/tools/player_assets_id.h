// Ids of a player's assets: the kind in the upper 8 bits, a sequence number in the others.
#pragma once

#include <cstdint>

namespace protocol {
enum PlayerAssetsIdx : int;
}

namespace HotfixUtils {

inline uint32_t GetPlayerAssetsID(protocol::PlayerAssetsIdx idx, uint32_t seq) {
    return seq | static_cast<uint32_t>(idx) << 24;
}

}  // namespace HotfixUtils
