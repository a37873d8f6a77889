// The player's progress in the current period of the doom tower.
#pragma once

#include <map>
#include <vector>

#include "base/names.h"
#include "items/battle_team.h"
#include "protocol/battle/doom_tower.pb.h"
#include "protocol/battle/doom_tower_level_ranks.pb.h"
#include "protocol/battle/doom_tower_ranks.pb.h"

struct doomtower_level_raw;

ENUM(EDoomTowerDifficulty, Normal = 1, Hard)

struct DoomTowerLevel {
    const doomtower_level_raw* DoomTowerLevelRaw = nullptr;  // null if the table has no such level
    protocol::DoomTowerLvStatisticInfo StatisticsInfo;
};

class DoomTowerData {
public:
    using Team = std::vector<protocol::BattleTeamInfo>;
    using Ranks = std::vector<protocol::DoomTowerRanksPlayerInfo>;
    using LevelRanks = std::vector<protocol::DoomTowerLvRanksPlayerInfo>;

    void Init(const protocol::ClientDoomTowerInfo& info);  // call it again when a new period of the tower begins
    void SetDoomTowerLvStatisticsInfo(const protocol::DoomTowerLvStatisticInfo& info);
    void DoomTowerFinish(const protocol::ChallengeDoomTowerFinishAckMsg& answer);

    // --- The period
    int EndTime() const { return mEndTime; }  // UTC seconds
    int GetLeftTime() const;
    bool IsExpired() const { return GetLeftTime() < 1; }
    int GetRotationOrder() const { return mRotation; }

    // --- Levels. A level is done if it has a best time.
    DoomTowerLevel GetDoomTowerLevel(int levelId) const;
    float GetBestTimeSecWithLevelId(int levelId) const;
    bool CheckIsLevelDone(int levelId) const { return GetBestTimeSecWithLevelId(levelId) > 0; }
    bool IsDoomTowerLevelUnlock(const doomtower_level_raw& level) const;
    uint32_t GetBestTurnCount() const;  // fewest turns in a won battle of the current level
    void UpdateMaxClearedIdByDifficulty(int levelId, int difficulty);
    int GetMaxClearIdByDifficulty(int difficulty) const;

    // --- Rankings of all players and of the fleet. Null until set.
    void SetMainRankList(int difficulty, Ranks ranks) { mMainRankLists[difficulty] = std::move(ranks); }
    void SetFleetRankList(int difficulty, Ranks ranks) { mFleetRankLists[difficulty] = std::move(ranks); }
    void SetMainLvRankList(int levelId, LevelRanks ranks) { mMainLvRankLists[levelId] = std::move(ranks); }
    void SetFleetLvRankList(int levelId, LevelRanks ranks) { mFleetLvRankLists[levelId] = std::move(ranks); }
    const Ranks* GetMainRankList(int difficulty) const;
    const Ranks* GetFleetRankList(int difficulty) const;
    const LevelRanks* GetMainLvRankList(int levelId) const;
    const LevelRanks* GetFleetLvRankList(int levelId) const;
    void ClearMainRankLists() { mMainRankLists.clear(); }
    void ClearFleetRankLists() { mFleetRankLists.clear(); }
    void ClearMainLvRankLists() { mMainLvRankLists.clear(); }
    void ClearFleetLvRankLists() { mFleetLvRankLists.clear(); }

    // --- State from the server
    std::map<int, int> MaxLevelCfgId;  // highest cleared level, by difficulty
    int LastBattleTime = 0;
    Team mNormalLevelTeam;
    std::map<int, Team> mSpecialAndBossLvTeams;

    // --- The player's choices
    Team CurrentTeam;
    const doomtower_level_raw* CurrDoomTowerLevel = nullptr;
    EDoomTowerDifficulty CurDoomTowerDifficulty = EDoomTowerDifficulty::Normal;

private:
    std::map<int, DoomTowerLevel> mDoomTowerLevels;
    int mBeginTime = 0, mEndTime = 0, mRotation = 0;
    std::map<int, Ranks> mMainRankLists, mFleetRankLists;
    std::map<int, LevelRanks> mMainLvRankLists, mFleetLvRankLists;
};
