// The battle that is running; there is at most one. It owns all that takes part in it.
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

class BattleManager : public Tracked {
public:
    static inline BattleManager* sInstance = nullptr;

    // Without a stage nothing is shown. Listeners may come after this call.
    static BattleManager& Initialize(std::shared_ptr<BattleInfoBase> info,
                                     std::shared_ptr<BattleStage> stage = nullptr);
    static void Release();  // at any moment, but not from inside the rules

    void PostInitialize();  // starts it
    void Update();          // in every frame
    // From the start once more, with the record of the new run.
    void PveBattleLevelReplayStart(std::shared_ptr<BattleInfoBase> info);
    void OnBattleEnd(bool isPlayerVictory, bool isPlayerSurrendered);
    void Logout() { mIsWaitingLogout = true; }  // it is left at the end of the turn, without a result
    bool IsWaitingLogout() const { return mIsWaitingLogout; }
    void ResetBattleConfig();  // by hand and at the first speed, as a tutorial step needs it

    // --- Its parts
    BattleStateController* StateController() const { return mStateController.get(); }  // null before it has started
    BattleMazeModuleManager* MazeModuleManager() const { return mMazeModuleManager.get(); }  // null outside the maze
    BattleInfoBase& Info() const { return *mInfo; }
    BattleStage& Stage() const { return *mStage; }
    BattleEventController& EventController() { return mEventController; }
    BattleGamePlayController& GamePlayController() { return mGamePlayController; }
    BattleLevelController& LevelController() { return mLevelController; }
    BattleTimer& Timer() { return mTimer; }
    BattleWeatherController& WeatherController() { return mWeatherController; }

    int CurrentRoundIndex() const { return mLevelController.CurrentRoundIndex(); }
    int LastRoundIndex() const { return mLevelController.LastRoundIndex(); }
    int CurrentTurnCount() const { return mGamePlayController.CurrentBattleTurnCount(); }
    int CurrentTotalTurnCount() const { return mGamePlayController.CurrentTotalBattleTurnCount(); }

    // --- The two sides; null until the level has loaded
    ShipGroup* PlayerShipGroup() const { return mPlayerShipGroup; }
    ShipGroup* CurrentEnemyGroup() const { return mCurrentEnemyGroup; }
    ShipGroup* GetSelfShipGroup(const ShipObject& ship) const;
    ShipGroup* GetRivalShipGroup(const ShipObject& ship) const;
    static bool IsSameGroup(const ShipObject& ship1, const ShipObject& ship2);
    ShipGroup& SetShipGroup(bool isPlayerSide, FleetData ships, std::string formation);  // in place of the last
    int GetShipIndexInBattle() { return mNextShipIndex++; }

    // --- Skills and buffs stay until the battle or its replay ends, so nothing is freed under running rules.
    BattleSkillData* Keep(std::unique_ptr<BattleSkillData> skill);
    BattleBuff* Keep(std::unique_ptr<BattleBuff> buff);

private:
    BattleManager(std::shared_ptr<BattleInfoBase> info, std::shared_ptr<BattleStage> stage);
    ~BattleManager();
    void Start();
    void ReleaseShips();

    std::shared_ptr<BattleInfoBase> mInfo;
    std::shared_ptr<BattleStage> mStage;
    BattleEventController mEventController;
    BattleTimer mTimer;
    BattleGamePlayController mGamePlayController;
    BattleWeatherController mWeatherController;
    BattleLevelController mLevelController;
    std::unique_ptr<BattleStateController> mStateController;
    std::unique_ptr<BattleMazeModuleManager> mMazeModuleManager;
    bool mIsWaitingLogout = false;

    std::vector<std::unique_ptr<ShipGroup>> mGroups;  // those of earlier waves too
    std::vector<std::unique_ptr<BattleSkillData>> mSkills;
    std::vector<std::unique_ptr<BattleBuff>> mBuffs;
    ShipGroup* mPlayerShipGroup = nullptr;
    ShipGroup* mCurrentEnemyGroup = nullptr;
    int mNextShipIndex = 0;
};
