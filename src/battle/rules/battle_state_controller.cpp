#include "battle/rules/battle_state_controller.h"

#include "battle/battle.h"

void BattleStateBase::Initialize(uint32_t stateId) {
    mStateId = stateId;
    SetEnterAction(Guard(this, &BattleStateBase::OnEnter));
    SetUpdateAction(Guard(this, &BattleStateBase::OnUpdate));
    SetExitAction(Guard(this, &BattleStateBase::OnExit));
}

void BattleStateBase::ChangeToOtherState(const std::string& stateName) {
    Parent()->ChangeState(stateName);
    // TODO(HotfixThinkingAnalyticsHelper): TrackTutorialBattleState("state_id=" + StateId() + "_to_" + stateName).
}

void BattleStateBase::PlayOpera(Moment trigger, Callback<void()> done) {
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
