// How far the player has come in the war of one nation, and the energy that he has left there.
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
    std::optional<protocol::NationStatisticsInfo> StatisticsInfo;  // from the first battle on, won or lost

    uint32_t Star() const { return StatisticsInfo ? StatisticsInfo->star() : 0; }
    bool IsPassed() const { return StatisticsInfo && StatisticsInfo->is_win(); }
    bool IsUnlocked() const { return StatisticsInfo || mIsUnlocked; }
    void SetUnlocked(bool unlocked) { mIsUnlocked = unlocked; }

private:
    bool mIsUnlocked = false;
};

class NationWarData {
public:
    explicit NationWarData(const nation_war_info_raw& nation);  // nothing is unlocked yet

    const nation_war_info_raw* NationWarInfo;
    std::optional<protocol::NationRecordInfo> RecordInfo;  // none until the server has sent one
    std::vector<NationWarLevelData> LevelList;

    int NationId() const;
    int LeftEnergy() const;  // all of it while there is no record
    int GetTotalStars() const;

    // --- Levels; null when there is none
    NationWarLevelData* GetLevelDataById(int levelId);
    const NationWarLevelData* GetLevelDataById(int levelId) const;
    const NationWarLevelData* GetLevelDataByIndex(int index) const;
    const protocol::NationStatisticsInfo* GetStatisticsInfo(int levelId) const;
    void UpdateLastNationWarLevelUnlockState();  // of the first that is not passed
    void UpdateLastNationWarLevelUnlockState(int levelId);

    // --- What a battle costs. Without a record none can be paid for.
    bool IsCostItemEnough(const NationWarLevelData* level) const;
    std::string GetLackingEnergyStr(const NationWarLevelData* level) const;
    void PayEnergy(int amount);
};
