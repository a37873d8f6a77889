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
std::unique_ptr<ShipItemData> ShipAsItem(Player& player, uint32_t shipId);  // changes of this copy are not saved

protocol::ShipInfo NewShip(const ship_info_raw& kind);  // the ship has no id yet

// Assigns an id and a berth. Without a free berth, the ship goes to the temporary bag and gets no id.
protocol::ShipInfo ReceiveShip(Player& player, protocol::ShipInfo ship);

void AddShipExperience(Player& player, uint32_t shipId, int64_t experience);  // up to the top level of the ship's rank
void TellShipChange(Player& player, const protocol::ShipInfo& ship);

// Returns how many more scrolls of mastery of a kind (0 to 2) the ship can receive.
int ScrollsWanted(const protocol::ShipInfo& ship, int kind);
int AddScrolls(protocol::ShipInfo& ship, int kind, int count);  // returns how many scrolls were used

using ShipIds = google::protobuf::RepeatedField<uint32_t>;

// Removes the ships and their crews to improve the ship forShipId. Refuses that ship, locked ships, ships in training,
// and ids that are listed twice.
void UseUpShips(Player& player, const ShipIds& shipIds, uint32_t forShipId = 0);
// Like UseUpShips, but all ships must be of the same kind as the ship forShipId.
void UseUpSisterShips(Player& player, const ShipIds& shipIds, uint32_t forShipId);

}  // namespace sandbox
