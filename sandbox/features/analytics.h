// Analytics data sent by clients. It is kept only in memory.
#pragma once

#include <deque>

#include "base/singleton.h"
#include "protocol/player/client_tracking.pb.h"

namespace sandbox {

struct ClientReports : Singleton<ClientReports> {
    std::deque<protocol::ThinkingDataClientTrack> events;  // the last thousand events
    protocol::ClientUpdateDistinctNtfMsg ids;              // the client's ids for analytics, sent at the last login
};

}  // namespace sandbox
