// The boss of the player's fleet at all difficulties, and the selected one.
#pragma once

#include <optional>

#include "config/fleet_boss_difficulty_data.h"
#include "items/battle_team.h"
#include "protocol/battle/battle_settings.pb.h"

namespace protocol {
class QueryFleetBossDmgRankAckMsg;
class QueryFleetBossInfoAckMsg;
}  // namespace protocol

class UniversalItemData;

class FleetBossDataManager {
public:
    // --- The difficulties, in the order of the table. Numbers out of range return the nearest one.
    std::vector<FleetBossDifficultyData>& FleetBossDifficultyDataList();
    FleetBossDifficultyData* GetFleetBossDifficultyData(int difficulty);  // null only if the table is empty
    FleetBossDifficultyData* GetCurrentBossDifficultyData() {
        return GetFleetBossDifficultyData(mCurrentSelectDifficulty);
    }
    void OnSelectBossDifficulty(const FleetBossDifficultyData& boss) { mCurrentSelectDifficulty = boss.Difficulty(); }

    // --- Whether the data is outdated
    int64_t NextRefreshLeftTimeSec() const;  // seconds until new bosses appear; 0 or less if they are due
    bool NeedCheckNextRefresh() const { return NextRefreshLeftTimeSec() < 1; }
    bool NeedUpdateBossInfo() const;
    bool NeedUpdateRankInfo(int difficulty);
    bool HasRewards() const;

    int CurrentFleetId() const { return mCurrentFleetId; }
    void SetCurrentFleetId(int fleetId);
    void UpdateBossData(const protocol::QueryFleetBossInfoAckMsg& answer);
    void UpdateBossDamageRank(const protocol::QueryFleetBossDmgRankAckMsg& answer);

    // --- The highest difficulty fought since the last refresh, stored on the device
    uint32_t LocalSaveHighestDifficulty() const { return mSaved ? mSaved->highest_difficulty() : 0; }
    void LoadFleetBossConfigSerialization();
    void SaveBattleHighestDifficulty(int difficulty);

    BattleTeam CurrentTeam;
    int64_t LastRefreshUtcServerTimeSec = 0;   // time of the last request for new bosses
    int LastRequiredBossRewardDifficulty = 0;  // difficulty whose reward is being claimed

private:
    std::vector<FleetBossDifficultyData> mFleetBossDifficultyDataList;  // empty until the first access
    int mCurrentSelectDifficulty = 1;
    int64_t mNextRefreshTime = 0, mLastBossInfoUpdateTime = 0;  // UTC seconds
    bool mFleetBossDataDirty = false;
    int mCurrentFleetId = 0;
    std::optional<protocol::FleetBossConfigSerialization> mSaved;
};

std::shared_ptr<UniversalItemData> AttackPriceData(const FleetBossDifficultyData& boss);
