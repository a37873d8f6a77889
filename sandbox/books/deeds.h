// Deeds are events that report a player action. Features declare their own, report them with Did(player, deed), and
// listen to them with Handlers::AddListener.
#pragma once

#include <cstdint>

#include "protocol/item/item_change_source.pb.h"

namespace protocol {
class CrewInfo;
class ShipInfo;
}  // namespace protocol

namespace sandbox {

struct Registered {};  // not reported for predefined players (see stored_players.h)
struct LoggedIn {};

struct ReachedLevel {
    int level;
};

struct Spent {
    int itemId;
    int64_t count;
    protocol::ItemChgSource source;
};

// Gained, GotShip and GotCrew are not reported for items that go to the temporary bag.
struct Gained {
    int itemId;
    int64_t count;
    protocol::ItemChgSource source;
};

struct GotShip {
    const protocol::ShipInfo& ship;
};

struct RaisedShipLevel {
    const protocol::ShipInfo& ship;
    int levels;
};

struct GotCrew {
    const protocol::CrewInfo& crew;
};

}  // namespace sandbox
