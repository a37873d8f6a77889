/*
 * Implements the notifications that do more than raise one event: they also prepare the wave,
 * inform the client tasks, raise a more general event or filter clicks.
 */
#include "battle/rules/battle_event_controller.h"

#include "battle/battle.h"
#include "services/tasks/client_tasks.h"

void BattleEventController::OnBattleRoundInit() {
    // Rebuilds the list of ships first, so that listeners already see the ships of the new wave.
    GamePlay().OnBattleRoundInit();
    OnBattleRoundInitListener.Raise();
}

void BattleEventController::OnEntryCutsceneStart() {
    OnEntryCutsceneStartListener.Raise();
    OnCutsceneStart();
}

void BattleEventController::OnEntryCutsceneEnd() {
    OnEntryCutsceneEndListener.Raise();
    OnCutsceneEnd();
}

void BattleEventController::OnShipClicked(ShipObject* ship) {
    // While clicking is disabled, clicks are dropped, not stored for later.
    if (CanClickShip) OnShipClickedListener.Raise(ship);
}

void BattleEventController::OnShipDead(ShipObject* ship, ShipObject* killer) {
    OnShipDeadListener.Raise(ship, killer);
    ClientTasks::Instance().TaskEventListener().OnShipKilledInBattle(ship, killer);
}

void BattleEventController::OnShipHpChanged(ShipObject* damageSource, const DamageInfo& damageInfo,
                                            bool showSkillStateHint) {
    // The target must not be null, as its position is read here.
    OnShipHpChangedListener.Raise(damageSource, damageInfo, damageInfo.Target->View().Position(), showSkillStateHint);
}

void BattleEventController::OnShipAddBattleBuff(ShipObject* host, BattleBuff* buff) {
    OnShipAddBuffListener.Raise(host, buff);
    ClientTasks::Instance().TaskEventListener().OnPlaceBuffOnShip(host, buff);
}
