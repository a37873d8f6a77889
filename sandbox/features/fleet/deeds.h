// Deeds (reported player actions, see books/deeds.h) about fleets.
#pragma once

namespace sandbox {

struct JoinedFleet {};

struct CheckedInWithFleet {};

struct GotFleetStars {
    int count;
};

}  // namespace sandbox
