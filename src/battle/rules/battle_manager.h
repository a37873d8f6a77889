// The running battle, of which there is at most one. It owns all ships and controllers of the battle.
#pragma once

#include "battle/rules/battle_event_controller.h"
#include "battle/rules/battle_game_play_controller.h"
#include "battle/rules/battle_level_controller.h"
#include "battle/rules/battle_stage.h"
#include "battle/rules/battle_timer.h"
#include "battle/rules/battle_weather_controller.h"

class BattleInfoBase;
class BattleMazeModuleManager;
class BattleStateController;
struct FleetBossBattleLevelRaw;
struct FleetSiegeBattleLevelRaw;
struct OpponentTeam;
struct PvpRaidBattleLevelRaw;

class BattleManager : public Tracked {
public:
    static inline BattleManager* sInstance = nullptr;

    // Without a stage, the battle is not shown. Listeners can be added after this call.
    static BattleManager& Initialize(std::shared_ptr<BattleInfoBase> info,
                                     std::shared_ptr<BattleStage> stage = nullptr);
    static void Release();  // destroys the battle, so the battle's own code must not call this

    void PostInitialize();  // starts the battle
    void Update();          // call every frame
    // Restarts the battle. `info` contains the data of the new attempt.
    void PveBattleLevelReplayStart(std::shared_ptr<BattleInfoBase> info);
    void PveReviveAndContinue();  // call after reviving the player's ships
    void OnPveBattleLevelStart() { OnBattleStart(); }
    void OnPvpBattleStart() { OnBattleStart(); }
    void OnBattleEnd(bool isPlayerVictory, bool isPlayerSurrendered, bool isTimeout = false);
    void Logout() { mIsWaitingLogout = true; }  // leaves at the end of the turn, without a result
    bool IsWaitingLogout() const { return mIsWaitingLogout; }
    void ResetBattleConfig();  // turns off auto-play and speed-up, for tutorial steps

    // --- The level. A replay keeps its controller.
    void InitializePveBattleLevel(PveBattleLevelRaw& levelData);
    void InitializeFleetBossLevel(FleetBossBattleLevelRaw& levelData);
    void InitializePvpLevel(PvpRaidBattleLevelRaw& raidData);
    void InitializeFleetSiegeLevel(FleetSiegeBattleLevelRaw& levelData);
    // Call only after a level is initialized.
    BattleLevelController& LevelController() const { return *mLevelController; }
    PveBattleLevelController* PveLevel() const { return mPveLevelController; }  // null in PvP battles
    const PveSingleRoundInfo* CurrentRoundInfo() const;                         // null in PvP battles and in the maze
    std::string AnnounceEnemies();  // plays the wave's music and returns the name of its cut-scene

    // --- Its parts
    BattleStateController* StateController() const { return mStateController.get(); }        // null before the start
    BattleMazeModuleManager* MazeModuleManager() const { return mMazeModuleManager.get(); }  // null outside the maze
    BattleInfoBase& Info() const { return *mInfo; }
    BattleStage& Stage() const { return *mStage; }
    BattleEventController& EventController() { return mEventController; }
    BattleGamePlayController& GamePlayController() { return mGamePlayController; }
    BattleTimer& Timer() { return mTimer; }
    BattleWeatherController& WeatherController() { return mWeatherController; }

    int CurrentRoundIndex() const {
        return mLevelController ? mLevelController->RoundController().CurrentRoundIndex() : 1;
    }
    int LastRoundIndex() const { return mLevelController ? mLevelController->RoundController().LastRoundIndex : 1; }
    int CurrentTurnCount() const { return mGamePlayController.CurrentBattleTurnCount(); }
    int CurrentTotalTurnCount() const { return mGamePlayController.CurrentTotalBattleTurnCount(); }

    // --- The two sides; null until the level is loaded
    ShipGroup* PlayerShipGroup() const { return mPlayerShipGroup; }
    ShipGroup* CurrentEnemyGroup() const { return mCurrentEnemyGroup; }
    ShipGroup* GetSelfShipGroup(const ShipObject& ship) const;
    ShipGroup* GetRivalShipGroup(const ShipObject& ship) const;
    static bool IsSameGroup(const ShipObject& ship1, const ShipObject& ship2);
    int GetShipIndexInBattle() { return mNextShipIndex++; }

    // --- Ships. Each Initialize function replaces the previous ships of its side
    using ShipItems = std::vector<std::shared_ptr<ShipItemData>>;
    void InitializePlayerShipGroup(const ShipItems& ships, std::string formation);
    // Creates the player's ships for the tutorial, without bonuses.
    void InitializeTutorialPlayerShipGroup(const ShipItems& ships, std::string formation);
    void InitPveEnemyShipGroup(int roundIndex);
    void InitPvpEnemyShipGroup(const OpponentTeam& opponent, std::string formation);
    void InitFleetSiegeEnemyShipGroup(const OpponentTeam& opponent, std::string formation);
    void InitMazeEnemyShipGroup(const OpponentTeam& cell, std::string formation);
    ShipGroup& SetShipGroup(bool isPlayerSide, FleetData ships, std::string formation);

    // --- Keeps skills and buffs until the battle ends or is repeated, so nothing is freed while the rules use it
    BattleSkillData* Keep(std::unique_ptr<BattleSkillData> skill);
    BattleBuff* Keep(std::unique_ptr<BattleBuff> buff);

private:
    BattleManager(std::shared_ptr<BattleInfoBase> info, std::shared_ptr<BattleStage> stage);
    ~BattleManager();
    void Start();
    void OnBattleStart();
    void ReleaseShips();
    template <class Controller>
    void InitializePveLevel(PveBattleLevelRaw& levelData);

    std::shared_ptr<BattleInfoBase> mInfo;
    std::shared_ptr<BattleStage> mStage;
    BattleEventController mEventController;
    BattleTimer mTimer;
    BattleGamePlayController mGamePlayController;
    BattleWeatherController mWeatherController;
    std::unique_ptr<BattleLevelController> mLevelController;
    PveBattleLevelController* mPveLevelController = nullptr;
    std::unique_ptr<BattleStateController> mStateController;
    std::unique_ptr<BattleMazeModuleManager> mMazeModuleManager;
    bool mIsWaitingLogout = false;

    std::vector<std::unique_ptr<ShipGroup>> mGroups;  // including those of earlier waves
    std::vector<std::unique_ptr<BattleSkillData>> mSkills;
    std::vector<std::unique_ptr<BattleBuff>> mBuffs;
    ShipGroup* mPlayerShipGroup = nullptr;
    ShipGroup* mCurrentEnemyGroup = nullptr;
    int mNextShipIndex = 0;
};
