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
    virtual void Init() {}     // cameras, timelines, hints, common effects, sounds
    virtual void Dispose() {}  // after the ships have gone
    virtual void LoadLevelScene(const BattleLevelRaw&, Done done) { Soon(done); }  // unless it is there already
    virtual void LoadRoundPoint(const std::string& /*name*/, Done done) { done(); }
    virtual void LoadCurrentAttackCameraClipList() {}  // for the ships of the wave
    virtual void LoadFormation(ShipGroup&, Done done) { Soon(done); }
    virtual int SlotCount(const ShipGroup&) const { return 6; }
    virtual std::unique_ptr<ShipView> CreateShipView(ShipObject&) { return std::make_unique<ShipView>(); }
    virtual void LayOut(ShipGroup&, Done done) { done(); }  // when its ships are there; loads its entry too
    virtual void SetGroupVisible(ShipGroup&, bool) {}
    virtual void ReleaseFormation(ShipGroup&) {}
    virtual void SetPaused(bool) {}
    virtual void Update(float /*deltaTime*/) {}

    // --- The screen
    virtual void CoverScreen(Done done) { Soon(done); }
    virtual void CoverBattle(Done done) { Soon(done); }  // but not what the player has opened over it
    virtual void UncoverScreen() {}
    virtual void UnloadLoadingTips() {}
    virtual void HideLoadingWindowForTutorial() {}
    virtual void EndStepOfTutorialBattle() {}
    virtual void ToggleOriginalScene(bool /*isOn*/) {}  // ships, sky and water, for a cut-scene that has its own
    virtual void ResetForReplay() {}
    virtual void LeaveBrokenBattle(const std::string& /*error*/) {}  // once the player has been told
    virtual void ExitBattleAndLogOut() {}  // in place of a result; it releases the battle in a later frame

    // --- The way of the fleets
    virtual void UseNormalPositions() {}  // from the origin
    virtual void UseLastRoundPositions(bool /*immediately*/) {}
    virtual bool IsLastRoundMove() const { return true; }
    virtual void PlaceFleetsForEntry(bool /*cameraStartsFurtherBack*/) {}
    virtual void PlayEntryTimeline(Done done) { Soon(done); }  // of the player's fleet alone, if it has one
    virtual void PlayEnemyAppearance(const std::string& /*cutScene*/, Done done) { Soon(done); }  // and uncovers
    virtual void PlayEntryCameraMove(Done done) { Soon(done); }
    virtual void EndEntry() {}                  // of any wave: where the fleets are now is the start of their way
    virtual void MoveFleets(float /*time*/) {}  // to where they are after so many seconds of it
    virtual bool FleetsStopAt(float /*time*/) const {
        return false;
    }                                // they have glided in, and the level stands still
    virtual void BeginWaveMove() {}  // the player's fleet speeds up for two seconds
    virtual void MoveBetweenWaves(float /*time*/) {}
    virtual void PlaceNextWave() {}  // behind the covered screen
    virtual void PlayEnemyCutScene(const std::string& /*name*/, Done done) { Soon(done); }
    virtual void ChangeToBossScene(const std::string& /*scene*/, Done done) { Soon(done); }
    virtual void CatchUp() {}  // the player's fleet and the camera arrive within two seconds
    virtual Vector3 CurrentSpeed() const { return {}; }
    virtual float CurrentForwardSpeed() const { return 0; }

    // --- Cameras
    virtual void InitBattleCamera() {}
    virtual void ShowBattleEndCamera(const ShipGroup& /*winner*/) {}
    virtual void ShowBattleEndPvpCamera(const ShipGroup& /*winner*/) {}
    virtual bool AcceptUserControlCamera() const { return false; }
    virtual void SetAcceptUserControlCamera(bool) {}
    virtual void SetCameraBlend(int /*speedStep*/) {}
    virtual void TriggerSkillCloseup(ShipObject&, BattleSkillData&, Done done) { Soon(done); }
    virtual void PlayRandomCriticalCloseup(AttackWeaponType, ShipObject& /*host*/, ShipObject& /*target*/,
                                           bool /*isSingleTarget*/, float /*timeToHit*/) {}
    virtual void TryAddTargetToExistingCloseup(ShipObject&) {}
    virtual void TriggerCriticalHitImpulse(float /*force*/) {}
    virtual void EndCurrentAttackCameraClip() {}

    // --- Effects and marks
    virtual void PlaySound(const std::string& /*name*/) {}
    virtual void PlaySpecialBattleBgm(const std::string& /*name*/) {}
    virtual void PreloadAttackEffect(const AttackEffectConfigBase&) {}
    virtual void PreloadSkillEffect(const SkillEffectConfigBase&) {}
    virtual void PlaySkillEffect(const SkillEffectConfigBase&, ShipObject* /*host*/, const Ships& /*targets*/) {}
    // In place of the last, under the sky of the time of day.
    virtual void ShowWeather(const weather_info_raw* /*orNone*/) {}
    virtual void ShowSelfHint(ShipObject* /*orNone*/) {}
    virtual void ShowFocusHint(ShipObject* /*orNone*/) {}

    // --- Dialogs and tutorial steps
    virtual std::string RunningTutorialConfigPath() const { return ""; }
    virtual bool IsCampaignLevelWithoutStar(int /*levelId*/) const { return false; }
    virtual void InitializeTutorialConfig(const std::string& /*path*/, Done done) { done(); }
    virtual void InitializeBattleOperaConfig(const std::string& /*path*/, Done done) { done(); }
    virtual BattleOperaActionConfig* FindBattleOperaActionConfig(BattleOperaActionTriggerType) { return nullptr; }
    virtual void ExecuteOperaAction(BattleOperaActionConfig&, Done done) { done(); }
    virtual bool IsInTutorial() const { return false; }

private:
    static void Soon(Done done) { Clock::Instance().frames.After(1, std::move(done)); }

    std::unordered_map<std::string, std::shared_ptr<Asset>> mData;
};
