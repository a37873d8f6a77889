// The powers of a player and of all the player's ships as they were last computed, kept on the device.
#pragma once

#include <map>
#include <vector>

#include "items/ship_power.h"
#include "protocol/ship/ship_settings.pb.h"

struct ShipPowerCache {
    protocol::PlayerPowerSerialization playerPower;  // sums over all ships
    std::map<uint64_t, ShipPower::Record> ships;     // by the ship's id; the ships write into them

    void UpdateTotalPowers(const std::vector<ShipPower::Record>& owned);  // the cache may hold lost ships as well

    void LoadData(uint64_t playerId);  // starts empty when there is none, or none that can be read
    void SaveData(uint64_t playerId) const;
};
