// The boss of a fleet at one difficulty, as the fights stand.
#pragma once

struct fleet_boss_raw;

struct FleetBossDifficultyData {
    explicit FleetBossDifficultyData(const fleet_boss_raw& rawData);
    int Difficulty() const;

    const fleet_boss_raw* RawData;
    float CurrentHp;
    int DefaultBossShipNpcId;  // rows of battle_npc
    int ChangeBossShipNpcId;
    int CurrentBossShipNpcId;
    bool IsLocked = true;
};
