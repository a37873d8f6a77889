/*
 * Connects the battle's states to the general state machine. The controller adds all states when
 * it is constructed, and Initialize gives each one its id and routes its enter, update and exit
 * actions to the virtual methods.
 */
#include "battle/rules/battle_state_controller.h"

#include "battle/battle.h"
#include "services/analytics/lobby_events.h"

void BattleStateBase::Initialize(uint32_t stateId) {
    mStateId = stateId;
    SetEnterAction(Guard(this, &BattleStateBase::OnEnter));
    SetUpdateAction(Guard(this, &BattleStateBase::OnUpdate));
    SetExitAction(Guard(this, &BattleStateBase::OnExit));
}

void BattleStateBase::ChangeToOtherState(const std::string& stateName) {
    Parent()->ChangeState(stateName);
    if (HotfixThinkingAnalyticsHelper::IsTutorialBattleTracked())
        HotfixThinkingAnalyticsHelper::TrackTutorialBattleState(fmt::format("state_id={}_to_{}", StateId(), stateName));
}

Task<> BattleStateBase::EndBattleOnError(Task<> course) {
    // Awaiting inside the try block also catches errors thrown after the task was suspended.
    try {
        co_await course;
    } catch (const std::exception& error) {
        LogError("Battle state {}: {}", StateId(), error.what());
        Stage().LeaveBrokenBattle(error.what());
    }
}

void BattleStateBase::PlayOpera(Moment trigger, Callback<void()> done) {
    // Without an action, `done` runs at once, so a task waiting for the opera continues.
    if (BattleOperaActionConfig* action = Stage().FindBattleOperaActionConfig(trigger))
        Stage().ExecuteOperaAction(*action, std::move(done));
    else done();
}

BattleStateController::BattleStateController() {
    BuildBeginStates();
    BuildRoundStates();
    BuildTurnStates();
    BuildEndStates();
}
