// The level of a battle and its waves, loaded from the tables or an asset.
#pragma once

#include <map>
#include <string>

#include "battle/rules/battle_round_points_controller.h"
#include "battle/rules/ship_group.h"
#include "engine/random.h"

struct BattleLevelRaw;
struct PveBattleLevelRaw;

struct PveSingleRoundInfo {
    std::vector<battle_npc_raw*> NpcDataList;  // including enemies that skills summon
    std::string FormationPrefabName;
    // For the tutorial and test levels: puts all ships on the field in list order, and ignores their slots and summon
    // groups.
    bool standsInListOrder = false;
    bool hasBoss = false;

    FleetData GetNpcShipDataList() const;
    std::unique_ptr<BattleShipData> GetSummonShipData(int summonGroupId) const;  // null if the wave has no such ship
    void TryGetNpcCutSceneAndSpecialBgm(std::string& cutSceneName, std::string& specialBgmName) const;
};

// Raids and sieges use this class directly, all other battles use PveBattleLevelController.
class BattleLevelController : public Tracked {
public:
    virtual ~BattleLevelController() = default;

    void InitRaidLevelData(BattleLevelRaw& level) { SetLevel(level, 1); }
    Task<> LoadLevelScene();  // loads the scene, the fleets' positions, the time of day and the weather

    BattleLevelRaw& BattleLevelRawInfo() const { return *mLevelRaw; }
    BattleRoundPointsController& RoundController() { return mRoundController; }

protected:
    void SetLevel(BattleLevelRaw& level, int lastRoundIndex);

private:
    BattleLevelRaw* mLevelRaw = nullptr;  // owned by the BattleInfoBase
    BattleRoundPointsController mRoundController{1, false};
};

class PveBattleLevelController : public BattleLevelController {
public:
    void InitLevelData(PveBattleLevelRaw& level);

    PveBattleLevelRaw& LevelData() const;
    int LevelId() const;
    const PveSingleRoundInfo* GetRoundInfo(int roundIndex) const;  // null if there is no such wave
    bool IsBossRound(int roundIndex) const;
    std::string FormationOfRound(int roundIndex) const;  // may be empty

protected:
    virtual int LoadLevelData(PveBattleLevelRaw& level);  // returns the index of the last wave

    std::map<int, PveSingleRoundInfo> mSingleRoundInfoList;

private:
    int LoadFromBattleNpc(PveBattleLevelRaw& level);
};

// Takes the waves from an asset. Has no turn limit.
class PveTutorialBattleLevelController : public PveBattleLevelController {
    int LoadLevelData(PveBattleLevelRaw& level) override;
};

class FleetBossBattleLevelController : public PveBattleLevelController {
    int LoadLevelData(PveBattleLevelRaw& level) override;
};

// Saves the random generator's state, so that part of a battle can be repeated with the same random numbers.
struct RandomInfo {
    Random::State RandomState;

    void SaveRandomState() { RandomState = Random::Instance().state; }
    void LoadRandomState() const { Random::Instance().state = RandomState; }
};
