#include "battle/rules/battle_event_controller.h"

#include "battle/battle.h"

void BattleEventController::OnBattleRoundInit() {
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
    if (CanClickShip) OnShipClickedListener.Raise(ship);
}

void BattleEventController::OnShipDead(ShipObject* ship, ShipObject* killer) {
    OnShipDeadListener.Raise(ship, killer);
    // TODO(TaskEventListener): OnShipKilledInBattle(ship, killer).
}

void BattleEventController::OnShipHpChanged(ShipObject* damageSource, const DamageInfo& damageInfo,
                                            bool showSkillStateHint) {
    OnShipHpChangedListener.Raise(damageSource, damageInfo, damageInfo.Target->View().Position(), showSkillStateHint);
}

void BattleEventController::OnShipAddBattleBuff(ShipObject* host, BattleBuff* buff) {
    OnShipAddBuffListener.Raise(host, buff);
    // TODO(TaskEventListener): OnPlaceBuffOnShip(host, buff).
}
