// Player actions with crews, reported to listeners (see books/deeds.h). They contain the crew as it is after the
// change.
#pragma once

#include "protocol/ship/ship.pb.h"

namespace sandbox {

struct PostedCrew {
    const protocol::CrewInfo& crew;
    uint32_t shipId;
};

struct RaisedCrewLevel {  // by one level
    const protocol::CrewInfo& crew;
};

struct FailedToRaiseCrew {
    int times;
};

struct SoldCrews {
    int count;
};

}  // namespace sandbox
