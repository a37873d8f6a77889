// Current state of the fleet boss at one difficulty.
#pragma once

#include <string>
#include <vector>

#include "config/held_fleet_boss_award.h"

namespace protocol {
class QueryFleetBossInfoAckMsg_Info;
}

struct battle_npc_raw;
struct fleet_boss_raw;
struct ship_info_raw;

struct FleetBossDifficultyData {
    explicit FleetBossDifficultyData(const fleet_boss_raw& rawData);
    int Difficulty() const;
    float TotalHp() const;
    std::string DifficultyLocName() const;

    // --- The current boss. It is replaced by another ship at half of its hit points.
    const battle_npc_raw* CurrentBattleNpcRaw() const;  // may be null
    const ship_info_raw* CurrentShipRaw() const;

    // --- Updates from the server
    void UpdateBossInfo(const protocol::QueryFleetBossInfoAckMsg_Info& info);
    void UpdateBossDamageRankInfo(std::vector<protocol::FleetBossRank> ranks);
    void UpdateLastBossRewards(const protocol::FleetBossAward& award) { LastBossRewards.push_back({award}); }
    bool HasRewards() const { return !LastBossRewards.empty(); }
    bool CanClaimReward() const;
    bool NeedUpdateRankInfo() const;
    void SetDirty() { LastRankUpdateTime = 0; }

    const fleet_boss_raw* RawData;
    float CurrentHp;
    int DefaultBossShipNpcId;
    int ChangeBossShipNpcId;
    int CurrentBossShipNpcId;
    bool IsLocked = true;
    std::vector<protocol::FleetBossRank> DamageRank;  // highest damage first
    std::vector<HeldFleetBossAward> LastBossRewards;
    int64_t LastRankUpdateTime = 0;  // UTC seconds
};
