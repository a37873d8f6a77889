// The waves of a level, and which of them is being fought. The rules call a wave a round, and count them from 1.
#pragma once

#include <map>
#include <string>

#include "battle/rules/ship_group.h"

struct BattleLevelRaw;
struct PveBattleLevelRaw;

struct PveSingleRoundInfo {
    std::vector<battle_npc_raw*> NpcDataList;  // those that skills summon too
    std::string FormationPrefabName;
    bool standsInListOrder = false;  // all of them from the start, whatever their rows say: tutorial and tests

    FleetData GetNpcShipDataList() const;
    std::unique_ptr<BattleShipData> GetSummonShipData(int summonGroupId) const;  // null when the wave has none
    void TryGetNpcCutSceneAndSpecialBgm(std::string& cutSceneName, std::string& specialBgmName) const;
};

class BattleLevelController {
public:
    void InitLevelData(BattleLevelRaw& level);  // and begins with the first wave

    int LevelId() const { return mLevelId; }                       // 0 against other players
    const PveSingleRoundInfo* GetRoundInfo(int roundIndex) const;  // null when there is no such wave
    bool IsBossRound(int roundIndex) const;

    int CurrentRoundIndex() const { return mCurrentRoundIndex; }
    int LastRoundIndex() const { return mLastRoundIndex; }
    int TotalRoundCount() const { return mLastRoundIndex + 1; }
    bool IsLastRound() const { return mCurrentRoundIndex >= mLastRoundIndex; }
    void StartNextRound() { ++mCurrentRoundIndex; }

private:
    void LoadFromBattleNpc(PveBattleLevelRaw& level);
    void NameFormations(const PveBattleLevelRaw& level);

    std::map<int, PveSingleRoundInfo> mSingleRoundInfoList;
    int mLevelId = 0, mCurrentRoundIndex = 1, mLastRoundIndex = 1;
    bool mIsFleetBoss = false;
};
