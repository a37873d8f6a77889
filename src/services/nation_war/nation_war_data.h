// The player's progress and remaining energy in the war of one nation.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "protocol/battle/nation_war_data.pb.h"

struct nation_war_info_raw;
struct nation_war_level_raw;

struct NationWarLevelData {
    explicit NationWarLevelData(const nation_war_level_raw& level) : LevelRaw(&level) {}

    const nation_war_level_raw* LevelRaw;
    std::optional<protocol::NationStatisticsInfo> StatisticsInfo;  // empty until the first battle in this level

    uint32_t Star() const { return StatisticsInfo ? StatisticsInfo->star() : 0; }
    bool IsPassed() const { return StatisticsInfo && StatisticsInfo->is_win(); }
    bool IsUnlocked() const { return StatisticsInfo || mIsUnlocked; }
    void SetUnlocked(bool unlocked) { mIsUnlocked = unlocked; }

private:
    bool mIsUnlocked = false;
};

class NationWarData {
public:
    explicit NationWarData(const nation_war_info_raw& nation);  // creates the data with all levels locked

    const nation_war_info_raw* NationWarInfo;
    std::optional<protocol::NationRecordInfo> RecordInfo;  // empty until received from the server
    std::vector<NationWarLevelData> LevelList;

    int NationId() const;
    int LeftEnergy() const;  // the maximum until RecordInfo has been received
    int GetTotalStars() const;

    // --- Levels; null if there is none
    NationWarLevelData* GetLevelDataById(int levelId);
    const NationWarLevelData* GetLevelDataById(int levelId) const;
    const NationWarLevelData* GetLevelDataByIndex(int index) const;
    const protocol::NationStatisticsInfo* GetStatisticsInfo(int levelId) const;
    void UpdateLastNationWarLevelUnlockState();  // unlocks the first level that is not passed
    void UpdateLastNationWarLevelUnlockState(int levelId);

    // --- Cost of battles. Without a record, none can be paid for.
    bool IsCostItemEnough(const NationWarLevelData* level) const;
    std::string GetLackingEnergyStr(const NationWarLevelData* level) const;
    void PayEnergy(int amount);
};
