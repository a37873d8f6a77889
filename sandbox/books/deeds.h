// What the books and the login tell of a player. A feature declares its own deeds in its own header, tells them with
// Did(player, deed), and hears those of others through Handlers::AddListener.
#pragma once

#include <cstdint>

#include "protocol/item/item_change_source.pb.h"

namespace protocol {
class CrewInfo;
class ShipInfo;
}  // namespace protocol

namespace sandbox {

struct Registered {};  // no stored player does
struct LoggedIn {};

struct ReachedLevel {
    int level;
};

struct Spent {
    int itemId;
    int64_t count;
    protocol::ItemChgSource source;
};

// These are told when he has it, not when it goes to the temporary bag.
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
