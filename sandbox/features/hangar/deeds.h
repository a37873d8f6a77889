// Player actions with ships, reported to listeners (see books/deeds.h). They contain the ship as it is after the
// change.
#pragma once

#include "protocol/ship/ship.pb.h"

namespace sandbox {

struct RaisedShipRank {
    const protocol::ShipInfo& ship;
};

struct RaisedShipSkills {
    const protocol::ShipInfo& ship;
    int levels;
};

struct AscendedShip {
    const protocol::ShipInfo& ship;
};

struct TookTrainedLevel {};
struct FusedShip {};

}  // namespace sandbox
