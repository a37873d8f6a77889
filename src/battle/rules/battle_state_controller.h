// The state machine of a battle: loading and entry (begin_states.cpp), waves (round_states.cpp), turns
// (turn_states.cpp) and the end (end_states.cpp). Destroying the controller stops all states.
#pragma once

#include "base/names.h"
#include "base/task.h"
#include "battle/data/opera_configs.h"
#include "framework/state_machine.h"

ENUM(BattleStateEnum, BattleStateNone, BattlePrepare, FleetBossBattleBegin, PveBattleLevelBattleBegin,
     PveBattleLevelBattleEntry, PvpRaidBattleBegin, PvpRaidBattleEntry, FleetSiegeBattleBegin, FleetSiegeBattleEntry,
     FleetSiegeBattleEnd, RoundBegin, RoundFirstAttack, RoundTurnBattle, RoundEnd, RoundMoveToNext, MazeEventBattleEnd,
     FleetBossBattleEnd, PveLevelBattleEnd, PvpRaidBattleEnd, BattleEnd, PveReviveAndContinue, TutorialBattleBegin,
     TutorialRoundMoveToNext, TutorialBattleEnd, BattleStateCount)

ENUM(BattleStateEvent, ON_TURN_END, ON_ROUND_END, ON_BATTLE_END, ON_PLAYER_SURRENDER)

// Why a wave ended. Exactly one flag is set.
struct BattleRoundEndEvent : HotFixEventArgs {
    bool IsAllPlayShipsDead = false, IsAllEnemyShipsDead = false;
    bool IsOutOfTurnLimit = false, IsTimeout = false, IsPlayerSurrendered = false;

    bool IsLost() const { return IsAllPlayShipsDead || IsOutOfTurnLimit || IsTimeout || IsPlayerSurrendered; }
};

class BattleStateBase : public AbstractState {
public:
    uint32_t StateId() const { return mStateId; }  // value of BattleStateEnum or TurnState

protected:
    using Moment = BattleOperaActionTriggerType;

    virtual void OnEnter() {}
    virtual void OnUpdate(float /*deltaTime*/) {}  // called only while no child state is active
    virtual void OnExit() {}

    void ChangeToOtherState(BattleStateEnum state) { ChangeToOtherState(EnumName(state)); }
    void ChangeToOtherState(const std::string& stateName);  // leaves this state for another one of the same parent
    void EnterChildState(const std::string& stateName) { PushState(stateName); }
    // Runs a state's task. If it fails, shows the error and leaves the battle.
    Task<> EndBattleOnError(Task<> course);
    bool IsActive() const { return Parent()->PeekChildren() == this; }

    template <class TState, class Enum>
    static void AddChildState(AbstractState& parent, Enum id) {
        static_cast<BattleStateBase&>(parent.AddChild<TState>(EnumName(id))).Initialize(static_cast<uint32_t>(id));
    }

    // Plays the level's dialog or tutorial step for `trigger`, if there is one.
    static void PlayOpera(Moment trigger, Callback<void()> done = nullptr);
    static auto Opera(Moment trigger) {
        return WaitFor([trigger](auto done) { PlayOpera(trigger, done); });
    }

private:
    friend class BattleStateController;
    void Initialize(uint32_t stateId);

    uint32_t mStateId = 0;
};

class BattleStateController {
public:
    BattleStateController();

    void Start() { ChangeState(BattleStateEnum::BattlePrepare); }
    void PveReviveAndContinue() { ChangeState(BattleStateEnum::PveReviveAndContinue); }
    void Update(float deltaTime) { mRootState.Update(deltaTime); }
    void ChangeState(BattleStateEnum state) { mRootState.ChangeState(EnumName(state)); }
    void TriggerEvent(BattleStateEvent event, const HotFixEventArgs& args = HotFixEventArgs::Empty) {
        mRootState.TriggerEvent(EnumName(event), args);
    }

    // Null before the start.
    BattleStateBase* CurrentState() const { return static_cast<BattleStateBase*>(mRootState.PeekChildren()); }
    BattleStateEnum CurrentStateType() const { return BattleStateEnum(CurrentState() ? CurrentState()->StateId() : 0); }

private:
    template <class TState>
    void SetBuildState(BattleStateEnum state) {
        BattleStateBase::AddChildState<TState>(mRootState, state);
    }
    void BuildBeginStates();
    void BuildRoundStates();
    void BuildTurnStates();
    void BuildEndStates();

    State mRootState;
};
