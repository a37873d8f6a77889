// Callbacks from a connection to a game server to its owner, on the main thread.
#pragma once

#include <string_view>

#include "base/tracked.h"

struct ChannelOwner {
    Callback<void(bool)> onConnect;              // called once; true if the connection is established
    Callback<void(std::string_view)> onReceive;  // complete packets; empty if only a part of one has arrived
    Callback<void(int)> onSocketError;           // error number
};
