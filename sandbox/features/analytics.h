// What clients have told the lobby server of themselves. It is not saved: no disk has to wait for a window that opens.
#pragma once

#include <deque>

#include "base/singleton.h"
#include "protocol/player/client_tracking.pb.h"

namespace sandbox {

struct ClientReports : Singleton<ClientReports> {
    std::deque<protocol::ThinkingDataClientTrack> events;  // the latest thousand
    protocol::ClientUpdateDistinctNtfMsg ids;              // of the last login
};

}  // namespace sandbox
