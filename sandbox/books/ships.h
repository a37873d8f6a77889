// A player's ships and their berths.
#pragma once

#include <cstdint>
#include <memory>

#include "protocol/ship/ship.pb.h"

class ShipItemData;
struct ship_info_raw;

namespace sandbox {

struct Player;

int BerthsOf(const Player& player);
bool HasFreeBerth(const Player& player);

protocol::ShipInfo& ShipOrRefuse(Player& player, uint32_t shipId);
std::unique_ptr<ShipItemData> ShipAsItem(Player& player, uint32_t shipId);  // a copy, for the rules of src/items

protocol::ShipInfo NewShip(const ship_info_raw& kind);  // without an id

// It gets its id and a berth; without a berth it waits in the temporary bag, and still has no id.
protocol::ShipInfo ReceiveShip(Player& player, protocol::ShipInfo ship);

void AddShipExperience(Player& player, uint32_t shipId, int64_t experience);  // as much as its rank allows
void TellShipChange(Player& player, const protocol::ShipInfo& ship);          // of level, rank or ascension

// Scrolls of mastery, of the kinds 0 to 2: a ship never receives more of a kind than the limit.
int ScrollsWanted(const protocol::ShipInfo& ship, int kind);
int AddScrolls(protocol::ShipInfo& ship, int kind, int count);  // gives how many it took

using ShipIds = google::protobuf::RepeatedField<uint32_t>;  // as requests have them

// They are gone, with their crews. It refuses locked and training ones, one that is named twice, and the ship that they
// are for.
void UseUpShips(Player& player, const ShipIds& shipIds, uint32_t forShipId = 0);
void UseUpSisterShips(Player& player, const ShipIds& shipIds, uint32_t forShipId);  // all of its kind

}  // namespace sandbox
