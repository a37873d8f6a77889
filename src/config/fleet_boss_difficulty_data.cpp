#include "config/fleet_boss_difficulty_data.h"

#include <fmt/core.h>

#include "config/fleet_boss_raw.h"

FleetBossDifficultyData::FleetBossDifficultyData(const fleet_boss_raw& rawData)
    : RawData(&rawData), CurrentHp(static_cast<float>(rawData.boss_hp)) {
    if (rawData.boss_id.empty())
        throw std::runtime_error(fmt::format("fleet_boss_raw, row {}, boss_id: is empty", rawData.id));
    DefaultBossShipNpcId = ChangeBossShipNpcId = CurrentBossShipNpcId = rawData.boss_id.front();
}

int FleetBossDifficultyData::Difficulty() const { return RawData->id; }
