// What the rules ask of the field on which they are shown. This class itself shows nothing, and what takes time on a
// stage ends in the next frame. A stage derives from it. Every callback comes, once. All else it learns from the
// events.
#pragma once

#include <unordered_map>

#include "base/clock.h"
#include "battle/data/opera_configs.h"
#include "battle/rules/ship_view.h"
#include "engine/assets/asset.h"

struct BattleLevelRaw;
struct SkillEffectConfigBase;
struct weather_info_raw;

class BattleStage : public Tracked {
public:
    using Done = Callback<void()>;
    virtual ~BattleStage() = default;

    // --- Loading. What decides anything, such as a strategy or the times of an attack, is there within the call, so
    // that a slow load changes no rule. Null when there is none.
    template <class T>
    const T* Data(const std::string& path) {
        return dynamic_cast<const T*>(LoadData(path));
    }
    virtual Asset* LoadData(const std::string& path);
    virtual void LoadLevel(const BattleLevelRaw&, Done done) { Soon(done); }  // scene, round points, opera
    virtual void LoadFormation(ShipGroup&, Done done) { Soon(done); }
    virtual int SlotCount(const ShipGroup&) const { return 6; }
    virtual std::unique_ptr<ShipView> CreateShipView(ShipObject&) { return std::make_unique<ShipView>(); }
    virtual void LayOut(ShipGroup&, Done done) { done(); }  // when its ships are there; loads its entry too
    virtual void ReleaseFormation(ShipGroup&) {}
    virtual void SetPaused(bool) {}
    virtual void Update(float /*deltaTime*/) {}

    // --- The way of the fleets
    virtual void CoverScreen(Done done) { Soon(done); }
    virtual void PlayEntry(Done done) { Soon(done); }  // of both fleets, up to the enemy's cut-scene
    virtual void PlayEntryCameraMove(Done done) { Soon(done); }
    virtual void BeginBattle() {}    // of a wave: the fleets sail on together
    virtual void BeginWaveMove() {}  // the player's fleet speeds up for two seconds
    virtual void PlaceNextWave() {}  // behind the covered screen
    virtual void ShowNextWave(Callback<void(float addTime)> done) { done(0); }  // its cut-scene and its own scene
    virtual void CatchUp(float /*addTime*/) {}  // the player's fleet arrives within two seconds and these
    virtual void ShowBattleEndCamera(const ShipGroup& /*winner*/) {}
    virtual void ResetForReplay() {}
    virtual void ExitBattleAndLogOut() {}  // in place of a result
    virtual Vector3 CurrentSpeed() const { return {}; }
    virtual float CurrentForwardSpeed() const { return 0; }

    // --- Cameras
    virtual void SetAcceptUserControlCamera(bool) {}
    virtual void SetCameraBlend(int /*speedStep*/) {}
    virtual void TriggerSkillCloseup(ShipObject&, BattleSkillData&, Done done) { Soon(done); }
    virtual void PlayRandomCriticalCloseup(AttackWeaponType, ShipObject& /*host*/, ShipObject& /*target*/,
                                           bool /*isSingleTarget*/) {}
    virtual void TryAddTargetToExistingCloseup(ShipObject&) {}
    virtual void TriggerCriticalHitImpulse(float /*force*/) {}
    virtual void EndCurrentAttackCameraClip() {}

    // --- Effects and marks
    virtual void PlaySound(const std::string& /*name*/) {}
    virtual void PreloadSkillEffect(const SkillEffectConfigBase&) {}
    virtual void PlaySkillEffect(const SkillEffectConfigBase&, ShipObject* /*host*/, const Ships& /*targets*/) {}
    virtual void ShowWeather(const weather_info_raw&) {}
    virtual void ShowSelfHint(ShipObject* /*orNone*/) {}
    virtual void ShowFocusHint(ShipObject* /*orNone*/) {}

    // --- Dialogs and tutorial steps
    virtual bool HasOperaAction(BattleOperaActionTriggerType) { return false; }
    virtual void ExecuteOperaAction(BattleOperaActionTriggerType, Done done) { done(); }
    virtual bool IsInTutorial() const { return false; }

private:
    static void Soon(Done done) { Clock::Instance().frames.After(1, std::move(done)); }

    std::unordered_map<std::string, std::shared_ptr<Asset>> mData;
};
