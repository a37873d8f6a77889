// Cache on the device for the combat power of the player and their ships.
#pragma once

#include <map>
#include <vector>

#include "items/ship_power.h"
#include "protocol/ship/ship_settings.pb.h"

struct ShipPowerCache {
    protocol::PlayerPowerSerialization playerPower;  // sums over all ships
    std::map<uint64_t, ShipPower::Record> ships;     // by ship id

    void UpdateTotalPowers(const std::vector<ShipPower::Record>& owned);  // ignores ships that the player has lost

    void LoadData(uint64_t playerId);  // starts empty if there is no valid record of the player
    void SaveData(uint64_t playerId) const;
};
