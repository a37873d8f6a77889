// Shows a battle. This base class shows nothing and ends animations in the next frame. Every callback is called once.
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

    // --- Loading
    // Loads an asset that affects the rules, or returns null if it is missing. Loads synchronously, so that slow
    // loading never changes a battle.
    template <class T>
    const T* Data(const std::string& path) {
        return dynamic_cast<const T*>(LoadData(path));
    }
    virtual Asset* LoadData(const std::string& path);
    virtual void Init() {}
    virtual void Dispose() {}                                                      // called after the ships are removed
    virtual void LoadLevelScene(const BattleLevelRaw&, Done done) { Soon(done); }  // no effect if already loaded
    virtual void LoadRoundPoint(const std::string& /*name*/, Done done) { done(); }
    virtual void LoadCurrentAttackCameraClipList() {}  // for the ships of the current wave
    virtual void LoadFormation(ShipGroup&, Done done) { Soon(done); }
    virtual int SlotCount(const ShipGroup&) const { return 6; }
    virtual std::unique_ptr<ShipView> CreateShipView(ShipObject&) { return std::make_unique<ShipView>(); }
    // Puts the group's loaded ships on their slots, and loads the entry timeline of the player's fleet.
    virtual void LayOut(ShipGroup&, Done done) { done(); }
    virtual void SetGroupVisible(ShipGroup&, bool) {}
    virtual void ReleaseFormation(ShipGroup&) {}
    virtual void SetPaused(bool) {}
    virtual void Update(float /*deltaTime*/) {}

    // --- The screen
    virtual void CoverScreen(Done done) { Soon(done); }
    virtual void CoverBattle(Done done) { Soon(done); }  // covers the screen, but not pop-up windows
    virtual void UncoverScreen() {}
    virtual void UnloadLoadingTips() {}
    virtual void HideLoadingWindowForTutorial() {}
    virtual void EndStepOfTutorialBattle() {}
    // Shows or hides ships, sky and water, because some cut-scenes have their own.
    virtual void ToggleOriginalScene(bool /*isOn*/) {}
    virtual void ResetForReplay() {}
    virtual void LeaveBrokenBattle(const std::string& /*error*/) {}
    virtual void ExitBattleAndLogOut() {}  // shows no result; releases the battle in a later frame

    // --- Movement of the fleets
    virtual void UseNormalPositions() {}  // ends the effect of UseLastRoundPositions
    virtual void UseLastRoundPositions(bool /*immediately*/) {}
    virtual bool IsLastRoundMove() const { return true; }
    virtual void PlaceFleetsForEntry(bool /*cameraStartsFurtherBack*/) {}
    virtual void PlayEntryTimeline(Done done) { Soon(done); }
    // Plays the animations and the cut-scene of the new enemies, and uncovers the screen.
    virtual void PlayEnemyAppearance(const std::string& /*cutScene*/, Done done) { Soon(done); }
    virtual void PlayEntryCameraMove(Done done) { Soon(done); }
    virtual void EndEntry() {}
    virtual void MoveFleets(float /*time*/) {}  // `time`: seconds since this movement began
    // Returns whether the fleets have stopped at this time; see MoveFleets.
    virtual bool FleetsStopAt(float /*time*/) const { return false; }
    virtual void BeginWaveMove() {}  // speeds up the player's fleet for two seconds
    virtual void MoveBetweenWaves(float /*time*/) {}
    virtual void PlaceNextWave() {}  // called while the screen is covered
    virtual void PlayEnemyCutScene(const std::string& /*name*/, Done done) { Soon(done); }
    virtual void ChangeToBossScene(const std::string& /*scene*/, Done done) { Soon(done); }
    virtual void CatchUp() {}  // brings the player's fleet and the camera into position within two seconds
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
