// All events of a battle, for windows, statistics and passives. Calls are synchronous.
#pragma once

#include <string>

#include "base/event.h"
#include "battle/rules/battle_types.h"
#include "engine/math.h"

// clang-format off
enum class BattleInfoTextColorType {
    Normal, Miss, Weak, Strong, Critical, Heal, Buff, Debuff, Tip,
    SkillHint_Possitive, SkillHint_Negative, SkillHint_Special, SkillHint_Neutral
};
// clang-format on

class BattleEventController {
public:
    // Read only by OnShipClicked(). Other notifications still go out while it is false.
    bool CanClickShip = true;

    // --- The battle and its waves
    Event<> OnBattleBeginListener, OnBattleStartListener, OnBattleWillEndListener, OnBattleEndListener;
    // BattleGamePlayController restarts the wave's turn count on the index event. The init event
    // is raised after it has listed the ships of the wave.
    Event<> OnBattleRoundIndexChangedListener, OnBattleRoundInitListener;
    Event<> OnBattleRoundBeginListener, OnBattleRoundEndListener;
    Event<> OnPveReviveAndContinueListener, OnWeatherChangedListener;
    // Carries the damage of the whole battle so far, not that of the last hit.
    Event<float> OnFleetBossTotalDamageChangedListener;

    void OnBattleBegin() { OnBattleBeginListener.Raise(); }  // raised when loading begins
    void OnBattleStart() { OnBattleStartListener.Raise(); }
    // Also raised when the player surrenders. The surrender flag is set by then, so listeners can
    // ask for it.
    void OnBattleWillEnd() { OnBattleWillEndListener.Raise(); }
    void OnBattleEnd() { OnBattleEndListener.Raise(); }
    void OnRoundIndexChanged() { OnBattleRoundIndexChangedListener.Raise(); }
    void OnBattleRoundInit();
    void OnBattleRoundBegin() { OnBattleRoundBeginListener.Raise(); }
    // On this event BattleGamePlayController empties the action bars, clears the buffs and drops
    // the remaining extra turns, so what other listeners find depends on whether they run before
    // or after it.
    void OnBattleRoundEnd() { OnBattleRoundEndListener.Raise(); }
    void OnPveReviveAndContinue() { OnPveReviveAndContinueListener.Raise(); }
    void OnWeatherChanged() { OnWeatherChangedListener.Raise(); }
    void OnFleetBossTotalDamageChanged(float total) { OnFleetBossTotalDamageChangedListener.Raise(total); }

    // --- Cameras
    Event<> OnBattleCloseupStartListener, OnBattleCloseupEndListener, OnCutsceneStartListener, OnCutsceneEndListener;
    // An entry cutscene raises these events and then the general cutscene events. A listener on
    // both kinds is therefore called twice for one entry cutscene.
    Event<> OnEntryCutsceneStartListener, OnEntryCutsceneEndListener;

    // The hints under the acting ship and the focus target are hidden from here until
    // OnBattleCloseupEnd().
    void OnBattleCloseupStart() { OnBattleCloseupStartListener.Raise(); }
    void OnBattleCloseupEnd() { OnBattleCloseupEndListener.Raise(); }
    void OnCutsceneStart() { OnCutsceneStartListener.Raise(); }
    void OnCutsceneEnd() { OnCutsceneEndListener.Raise(); }
    void OnEntryCutsceneStart();
    void OnEntryCutsceneEnd();

    // --- A turn
    Event<> OnBattleTurnBeginListener, OnBattleTurnShipChosenListener, OnCurrentSelectedShipWillActionListener;
    Event<> OnCurrentShipActionFinishedListener, OnBattleTurnEndListener;
    // The acting ship is announced after its current skill has been reset, so listeners don't find
    // the choice of an earlier turn.
    Event<ShipObject*> OnCurrentActingShipChangedListener, OnCurrentActingShipSelectedTargetListener;
    Event<ShipObject*> OnShipClickedListener;
    Event<bool> OnSelectedShipSkillListener;
    Event<ShipObject*, BattleSkillData*, bool> OnUseSkillListener;
    // The arguments are whether to show the hint, the caster and the targets. To hide it, the play
    // controller passes a null caster and no targets, so check the flag first.
    Event<bool, ShipObject*, const Ships&> OnUpdateSkillPossibleTargetsHintListener;
    Event<bool, ShipObject*, const Ships&> OnUpdateCombatItemPossibleTargetsHintListener;

    void OnBattleTurnBegin() { OnBattleTurnBeginListener.Raise(); }
    void OnBattleTurnShipChosen() { OnBattleTurnShipChosenListener.Raise(); }
    void OnCurrentSelectedShipWillAction() { OnCurrentSelectedShipWillActionListener.Raise(); }
    void OnCurrentActingShipActionFinished() { OnCurrentShipActionFinishedListener.Raise(); }
    void OnBattleTurnEnd() { OnBattleTurnEndListener.Raise(); }
    void OnCurrentActingShipChanged(ShipObject* ship) { OnCurrentActingShipChangedListener.Raise(ship); }
    void OnSelectActionTarget(ShipObject* target) { OnCurrentActingShipSelectedTargetListener.Raise(target); }
    void OnShipClicked(ShipObject* ship);
    void OnSelectShipSkill(bool selected) { OnSelectedShipSkillListener.Raise(selected); }
    void OnShipUseSkill(ShipObject* caster, BattleSkillData* skill, bool haveRealChange) {
        OnUseSkillListener.Raise(caster, skill, haveRealChange);
    }
    // The targets are passed by reference and may be a temporary list. A listener that needs them
    // after the call must copy them.
    void OnUpdateSkillPossibleTargets(bool show, ShipObject* caster, const Ships& targets) {
        OnUpdateSkillPossibleTargetsHintListener.Raise(show, caster, targets);
    }
    void OnUpdateCombatItemPossibleTargets(bool show, ShipObject* caster, const Ships& targets) {
        OnUpdateCombatItemPossibleTargetsHintListener.Raise(show, caster, targets);
    }

    // --- Ships
    Event<ShipObject*> OnShipLoadedListener, OnShipUnloadedListener, OnShipReviveListener;
    // The first ship is the one that died, the second its killer.
    Event<ShipObject*, ShipObject*> OnShipDeadListener;
    // The arguments are the damage source, the damage, the position of the target and whether to
    // show a hint of the skill's state. The damage and position are references for use during the
    // call.
    Event<ShipObject*, const DamageInfo&, const Vector3&, bool> OnShipHpChangedListener;
    Event<ShipObject*, BattleBuff*> OnShipAddBuffListener, OnShipRemoveBuffListener;
    // The flags tell whether the buff was a debuff and whether it was blocked.
    Event<ShipObject*, bool, bool> OnShipAddBuffFailedListener;
    Event<ShipObject*, const std::string&, BattleInfoTextColorType> OnShipSkillEffectHintListener;
    Event<const Vector3&> OnSpecialPointHitListener;

    void OnShipLoaded(ShipObject* ship) { OnShipLoadedListener.Raise(ship); }
    void OnShipUnloaded(ShipObject* ship) { OnShipUnloadedListener.Raise(ship); }
    void OnShipRevive(ShipObject* ship) { OnShipReviveListener.Raise(ship); }
    // Listeners run before the client tasks are informed, so the tasks see the state that the
    // listeners leave behind.
    void OnShipDead(ShipObject* ship, ShipObject* killer);
    // The damage source may be null.
    void OnShipHpChanged(ShipObject* damageSource, const DamageInfo& damageInfo, bool showSkillStateHint);
    // Also informs the client tasks, unlike the removal of a buff.
    void OnShipAddBattleBuff(ShipObject* host, BattleBuff* buff);
    void OnShipRemoveBattleBuff(ShipObject* host, BattleBuff* buff) { OnShipRemoveBuffListener.Raise(host, buff); }
    void OnShipAddBattleBuffFailed(ShipObject* target, bool isDebuff, bool isBlocked) {
        OnShipAddBuffFailedListener.Raise(target, isDebuff, isBlocked);
    }
    // The key is a text key in the table l_ship_skills.
    void OnShipSkillEffectHint(ShipObject* target, const char* key, BattleInfoTextColorType hintType) {
        // Raising the event turns the key into a std::string, which is avoided when nobody
        // listens. The key must not be null.
        if (OnShipSkillEffectHintListener.HasListeners()) OnShipSkillEffectHintListener.Raise(target, key, hintType);
    }
    void OnSpecialPointHit(const Vector3& hitPoint) { OnSpecialPointHitListener.Raise(hitPoint); }
};
