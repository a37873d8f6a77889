// Player actions in fleets, reported to listeners (see books/deeds.h).
#pragma once

namespace sandbox {

struct JoinedFleet {};

struct CheckedInWithFleet {};

struct GotFleetStars {
    int count;
};

}  // namespace sandbox
