// Deeds about crews. Each contains the crew as it is afterwards.
#pragma once

#include "protocol/ship/ship.pb.h"

namespace sandbox {

struct PostedCrew {
    const protocol::CrewInfo& crew;
    uint32_t shipId;
};

struct RaisedCrewLevel {  // by one
    const protocol::CrewInfo& crew;
};

struct FailedToRaiseCrew {
    int times;
};

struct SoldCrews {
    int count;
};

}  // namespace sandbox
