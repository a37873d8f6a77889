// Analytics that clients have sent to the lobby server. They are not saved, so that opening a window causes no disk
// writes.
#pragma once

#include <deque>

#include "base/singleton.h"
#include "protocol/player/client_tracking.pb.h"

namespace sandbox {

struct ClientReports : Singleton<ClientReports> {
    std::deque<protocol::ThinkingDataClientTrack> events;  // the last thousand events
    protocol::ClientUpdateDistinctNtfMsg ids;              // sent by the client at its last login
};

}  // namespace sandbox
