// The course of a battle: loading, entry, wave after wave, the end. Each state is a task; those of a turn stand in
// turn_states.cpp. The battle stops wherever it is when this object goes.
#pragma once

#include "base/task.h"
#include "battle/rules/battle_stage.h"

// clang-format off
enum class BattleStateEnum {
    BattleStateNone, BattlePrepare, BattleBegin, BattleEntry, RoundBegin, RoundFirstAttack, RoundTurnBattle, RoundEnd,
    RoundMoveToNext, BattleEnd
};
// clang-format on

// All but the first lose the battle.
enum class RoundEndReason { AllEnemyShipsDead, AllPlayShipsDead, PlayerSurrendered, OutOfTurnLimit, Timeout };

class BattleStateController : public Tracked {
public:
    Task<> Start();
    BattleStateEnum CurrentState() const { return mState; }

private:
    Task<> BattleBegin();
    Task<> BattleEntry();
    Task<> RoundBegin();
    Task<> RoundFirstAttack();
    Task<RoundEndReason> RoundTurnBattle();
    Task<> RoundEnd();
    Task<> RoundMoveToNext();
    Task<> BattleEnd(RoundEndReason reason);

    // --- A turn
    enum class Choice { Made, None, LeaveBattle };
    Task<> PlayTurn(ShipObject& actor);
    Task<> TriggerEffectBeforeAct(ShipObject& actor);
    Task<Choice> SelectTargetAndSkill(ShipObject& actor);
    Task<> UseShipSkill(ShipObject& actor);
    Task<> TriggerEffectAfterAct(ShipObject& actor);
    Task<> TurnEnd(Ref<ShipObject> actor);

    // Waits for the dialog or the tutorial step of this moment, if the level has one.
    static auto Opera(BattleOperaActionTriggerType trigger) {
        return WaitFor([trigger](auto done) { PlayOpera(trigger, done); });
    }
    static void PlayOpera(BattleOperaActionTriggerType trigger, Callback<void()> done = nullptr);

    BattleStateEnum mState = BattleStateEnum::BattleStateNone;
    bool mWasChoiceLeft = false;  // by surrender, time-out or logout
};
