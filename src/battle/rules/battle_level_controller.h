// The level of a battle and its waves: from the table, from an asset, or the one of the fleet boss.
#pragma once

#include <map>
#include <string>

#include "battle/rules/battle_round_points_controller.h"
#include "battle/rules/ship_group.h"
#include "engine/random.h"

struct BattleLevelRaw;
struct PveBattleLevelRaw;

struct PveSingleRoundInfo {
    std::vector<battle_npc_raw*> NpcDataList;  // those that skills summon too
    std::string FormationPrefabName;
    bool standsInListOrder = false;  // all of them from the start, whatever their rows say: tutorial and tests
    bool hasBoss = false;

    FleetData GetNpcShipDataList() const;
    std::unique_ptr<BattleShipData> GetSummonShipData(int summonGroupId) const;  // null when the wave has none
    void TryGetNpcCutSceneAndSpecialBgm(std::string& cutSceneName, std::string& specialBgmName) const;
};

// By itself that of a raid or a siege: one wave, which is the opponent's team.
class BattleLevelController : public Tracked {
public:
    virtual ~BattleLevelController() = default;

    void InitRaidLevelData(BattleLevelRaw& level) { SetLevel(level, 1); }
    Task<> LoadLevelScene();  // with its round points, time of day and weather

    BattleLevelRaw& BattleLevelRawInfo() const { return *mLevelRaw; }
    BattleRoundPointsController& RoundController() { return mRoundController; }

protected:
    void SetLevel(BattleLevelRaw& level, int lastRoundIndex);

private:
    BattleLevelRaw* mLevelRaw = nullptr;  // the battle's record holds it
    BattleRoundPointsController mRoundController{1, false};
};

class PveBattleLevelController : public BattleLevelController {
public:
    void InitLevelData(PveBattleLevelRaw& level);

    PveBattleLevelRaw& LevelData() const;
    int LevelId() const;
    const PveSingleRoundInfo* GetRoundInfo(int roundIndex) const;  // null when there is no such wave
    bool IsBossRound(int roundIndex) const;
    std::string FormationOfRound(int roundIndex) const;  // by the level's row of formations; may be empty

protected:
    virtual int LoadLevelData(PveBattleLevelRaw& level);  // returns the index of the last wave

    std::map<int, PveSingleRoundInfo> mSingleRoundInfoList;

private:
    int LoadFromBattleNpc(PveBattleLevelRaw& level);
};

// Its waves come from an asset, as do those of a level for trying things out. It has no turn limit.
class PveTutorialBattleLevelController : public PveBattleLevelController {
    int LoadLevelData(PveBattleLevelRaw& level) override;
};

class FleetBossBattleLevelController : public PveBattleLevelController {
    int LoadLevelData(PveBattleLevelRaw& level) override;
};

// Lets a stretch of a battle roll the same again.
struct RandomInfo {
    Random::State RandomState;

    void SaveRandomState() { RandomState = Random::Instance().state; }
    void LoadRandomState() const { Random::Instance().state = RandomState; }
};
