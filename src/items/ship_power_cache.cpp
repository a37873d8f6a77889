/*
 * Stores the powers of a player and their ships as one record per player in the preferences.
 * LoadData replaces the whole cache, UpdateTotalPowers rebuilds the player's sums from the ships
 * it is given, and SaveData writes the sums and the ship records. The ship records are shared
 * pointers, so changes made through a ShipPower that holds one of them are part of the next save.
 */
#include "items/ship_power_cache.h"

#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"

namespace {

const std::string kGroup = GlobalDefine::SHIP_POWER_LIST_STAMP;

std::string Key(uint64_t playerId) { return kGroup + std::to_string(playerId); }

}  // namespace

void ShipPowerCache::UpdateTotalPowers(const std::vector<ShipPower::Record>& owned) {
    protocol::PlayerPowerSerialization sums;
    // The rank is no sum, so it has to be carried over before the new message replaces the old
    // one.
    sums.set_last_raid_rank(playerPower.last_raid_rank());
    for (const ShipPower::Record& ship : owned) {
        sums.set_player_total_power(sums.player_total_power() + ship->ship_total_power());
        sums.set_player_ship_basic_power(sums.player_ship_basic_power() + ship->ship_basic_power());
        sums.set_player_ship_crew_power(sums.player_ship_crew_power() + ship->ship_crew_power());
        sums.set_player_ship_great_hall_power(sums.player_ship_great_hall_power() + ship->ship_great_hall_power());
        sums.set_player_ship_raid_power(sums.player_ship_raid_power() + ship->ship_raid_power());
        sums.set_player_ship_mastery_power(sums.player_ship_mastery_power() + ship->ship_mastery_power());
    }
    playerPower = sums;
}

void ShipPowerCache::LoadData(uint64_t playerId) {
    *this = {};
    const PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup(kGroup);
    // The cache is already empty here, so without an id or a record nothing of the previous player
    // remains.
    if (playerId == 0 || !group.HasKey(Key(playerId))) return;
    const auto record = group.GetRecord<protocol::PlayerAndAllShipsPowerSerialization>(Key(playerId));
    if (!record) return LogError("Player and ships power save data load failed, key = {}", Key(playerId));
    playerPower = record->player_power();
    // If an id occurs twice, emplace keeps the first entry.
    for (const auto& ship : record->ship_power_list())
        ships.emplace(ship.ship_id(), std::make_shared<protocol::ShipPowerSerialization>(ship));
}

void ShipPowerCache::SaveData(uint64_t playerId) const {
    // Id 0 stands for no player; LoadData ignores it too.
    if (playerId == 0) return;
    protocol::PlayerAndAllShipsPowerSerialization record;
    *record.mutable_player_power() = playerPower;
    for (const auto& [id, ship] : ships) *record.add_ship_power_list() = *ship;
    PreferenceGroup& group = PlayerPrefsManager::Instance().GetGroup(kGroup);
    group.SetRecord(Key(playerId), record);
    group.Save();
}
