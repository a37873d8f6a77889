// What a connection to a game server tells its owner, on the main thread.
#pragma once

#include <string_view>

#include "base/tracked.h"

struct ChannelOwner {
    Callback<void(bool)> onConnect;              // once, with the outcome of the attempt
    Callback<void(std::string_view)> onReceive;  // whole packets, or none when only a part of one has come
    Callback<void(int)> onSocketError;           // the number of a failure
};
