// The order of turns, and the player's choices: auto battle, focus target and surrender.
#pragma once

#include <deque>
#include <optional>

#include "base/event.h"
#include "base/task.h"
#include "battle/rules/battle_types.h"

// Counts skills that were triggered by other skills.
struct SkillChain {
    int nesting = 0;  // number of skills that are triggering each other at this moment
    int usesInTurn = 0;
    bool wasCut = false;
};

class BattleGamePlayController : public Tracked {
public:
    void Init();
    void Dispose();
    void PveBattleLevelReplayInitialize();
    void ReviveAndContinueInitialize();
    void InitBattleSpeed();

    // --- The ships of both sides. Choosing the next ship sorts them by their action bars
    const Ships& AllShipsOnBattleField() const { return mShipsOnBattleFieldList; }
    void OnBattleRoundInit();
    void InitShipsOnRoundInit(const ShipGroup& playerGroup, const ShipGroup& enemyGroup);
    void ClearShipList() { mShipsOnBattleFieldList.clear(); }
    void AddShipToList(ShipObject* ship) { mShipsOnBattleFieldList.push_back(ship); }
    void AddShipToBattleFieldList(ShipObject* ship);  // does nothing if the ship is already in the list

    // --- Turn order
    ShipObject* ChooseNextActShip();                  // returns null if all action bars stand still
    float FindNextActShip(ShipObject*& nextActShip);  // returns the time until that ship's turn
    void UpdateShipActionBar(float passTime);
    ShipObject* CurrentActingShip() const { return mCurrentActingShip; }
    void SetCurrentActingShip(ShipObject* ship);
    ShipObject* CurrentSelectedActionTarget = nullptr;
    void AddToFirstAttackQueue(ShipObject* ship) { mFirstAttackActionQueue.push_back(ship); }
    void AddToHighPriorityQueue(ShipObject* ship, int count, int sourceActionId);  // gives the ship `count` extra turns
    bool IsInExtraTurn = false;
    int ExtraTurnSourceId = -1;

    void UpdateToNextTurn();
    int CurrentTotalBattleTurnCount() const { return mCurrentTotalBattleTurnCount; }
    int CurrentBattleTurnCount() const { return mCurrentBattleTurnCount; }  // turns in this wave
    int BattleTurnLimit = 0;
    bool IsOutOfTurnLimit() const { return BattleTurnLimit > 0 && mCurrentTotalBattleTurnCount >= BattleTurnLimit; }
    SkillChain Chain;

    // --- After an action
    bool IsInTriggeringPendingSkills() const { return mIsInTriggeringPendingSkills; }
    Task<> TriggerPendingSkills();
    void TriggerPendingRevive();
    void ClearAllHiddenBuffAndReleaseGC();

    // --- The player
    Event<> OnLoadBattleConfigListener, OnToggleAutoPlayListener, OnContinueNextActorListener;
    Event<bool> OnShowSkillPanelListener;

    bool AutoPlayEnabled() const { return mAutoPlayEnabled; }
    void ToggleAutoPlay();
    void LoadBattleConfig();  // loads the player's last choice of auto battle and speed
    void SaveBattleConfig() const;
    bool IsPlayerSurrendered() const { return mIsPlayerSurrendered; }
    void PlayerSurrender();
    ShipObject* CurrentFocusTarget() const { return mCurrentFocusTarget; }
    void SetCurrentFocusTarget(ShipObject* ship);  // passing the current target clears the focus
    void SetSkillPanelVisibility(bool isShow) { OnShowSkillPanelListener.Raise(isShow); }
    void ShowSkillPossibleTargetsHint(ShipObject* caster, const Ships& targets);
    void HideSkillPossibleTargetsHint();
    void ContinueNextActor() { OnContinueNextActorListener.Raise(); }

    float TotalDamageToFleetBoss() const { return mTotalDamageToFleetBoss; }

private:
    struct ExtraTurn {
        ShipObject* ship;
        int sourceActionId;
    };

    void RegisterEvents();
    void UnregisterEvents();
    ShipObject* TakeFromQueues();
    void OnRoundIndexChanged() { mCurrentBattleTurnCount = 0; }
    void OnBattleRoundEnd();
    void OnShipDead(ShipObject* ship, ShipObject* killer);
    void OnShipShipAddedBuff(ShipObject* hostShip, BattleBuff* buff);
    void OnShipShipRemovedBuff(ShipObject* hostShip, BattleBuff* buff);
    void OnBattleCloseupStart();
    void OnBattleCloseupEnd();
    void OnClickedOnShip(ShipObject* ship);
    void OnMadeDamageToBoss(const DamageInfo& info);

    Ships mShipsOnBattleFieldList;
    std::deque<ShipObject*> mFirstAttackActionQueue;
    std::deque<ExtraTurn> mHighPriorityActionQueue;
    ShipObject* mCurrentActingShip = nullptr;
    ShipObject* mCurrentFocusTarget = nullptr;
    int mCurrentTotalBattleTurnCount = 0, mCurrentBattleTurnCount = 0;
    int mPlayerShipKilledThisRound = 0, mEnemyShipKilledThisRound = 0;
    float mTotalDamageToFleetBoss = 0;
    bool mIsInitialized = false;
    bool mIsPlayerSurrendered = false, mAutoPlayEnabled = false, mIsInTriggeringPendingSkills = false;
    std::optional<bool> mAutoPlayBeforeSeries;  // setting to restore after a series of automatic battles
};
