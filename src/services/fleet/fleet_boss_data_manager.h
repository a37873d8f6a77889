// The boss of the player's fleet at all its difficulties, and which of them he looks at. FleetService keeps it up to
// date (fleet_boss.cpp).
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
    // --- The difficulties, in the order of the table. One beyond either end stands for the last there.
    std::vector<FleetBossDifficultyData>& FleetBossDifficultyDataList();
    FleetBossDifficultyData* GetFleetBossDifficultyData(int difficulty);  // null only without any rows
    FleetBossDifficultyData* GetCurrentBossDifficultyData() {
        return GetFleetBossDifficultyData(mCurrentSelectDifficulty);
    }
    void OnSelectBossDifficulty(const FleetBossDifficultyData& boss) { mCurrentSelectDifficulty = boss.Difficulty(); }

    // --- Whether what is known is out of date
    int64_t NextRefreshLeftTimeSec() const;  // until there are new bosses; 0 or less when they should be here
    bool NeedCheckNextRefresh() const { return NextRefreshLeftTimeSec() < 1; }
    bool NeedUpdateBossInfo() const;
    bool NeedUpdateRankInfo(int difficulty);
    bool HasRewards() const;

    int CurrentFleetId() const { return mCurrentFleetId; }
    void SetCurrentFleetId(int fleetId);  // another fleet has other bosses
    void UpdateBossData(const protocol::QueryFleetBossInfoAckMsg& answer);
    void UpdateBossDamageRank(const protocol::QueryFleetBossDmgRankAckMsg& answer);

    // --- The highest difficulty that he has fought since the last refresh, kept on the device
    uint32_t LocalSaveHighestDifficulty() const { return mSaved ? mSaved->highest_difficulty() : 0; }
    void LoadFleetBossConfigSerialization();
    void SaveBattleHighestDifficulty(int difficulty);

    BattleTeam CurrentTeam;                    // of the last battle
    int64_t LastRefreshUtcServerTimeSec = 0;   // when the server was last asked because the refresh was due
    int LastRequiredBossRewardDifficulty = 0;  // of the claim that is under way

private:
    std::vector<FleetBossDifficultyData> mFleetBossDifficultyDataList;  // empty until it is first asked for
    int mCurrentSelectDifficulty = 1;
    int64_t mNextRefreshTime = 0, mLastBossInfoUpdateTime = 0;  // UTC seconds
    bool mFleetBossDataDirty = false;
    int mCurrentFleetId = 0;
    std::optional<protocol::FleetBossConfigSerialization> mSaved;
};

std::shared_ptr<UniversalItemData> AttackPriceData(const FleetBossDifficultyData& boss);
