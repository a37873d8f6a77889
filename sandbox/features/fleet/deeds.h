// What a player does with his fleet.
#pragma once

namespace sandbox {

struct JoinedFleet {};

struct CheckedInWithFleet {};

struct GotFleetStars {
    int count;
};

}  // namespace sandbox
