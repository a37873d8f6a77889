// Scenes of a battle that use other cameras than the main one, such as the entry and close-ups.
#include "battle/battle.h"
#include "battle/stage/battle_scene_stage.h"
#include "framework/assets/asset_paths.h"
#include "ui/common/ui_common_screen_fade_window.h"

// Calls back at once if there is no entry timeline, and then leaves the screen and the fleets'
// visibility as they are. Otherwise only the player's fleet is visible while the timeline plays.
void BattleSceneStage::PlayEntryTimeline(Done done) {
    if (!mEntryTimeline) return done();
    UncoverScreen();
    Battle().PlayerShipGroup()->SetIsVisible(true);
    Battle().CurrentEnemyGroup()->SetIsVisible(false);
    // Read before playback, so that the end callback does not need the timeline any more. A
    // timeline of 0.5 or shorter gets no fade at its end.
    const bool endsWithCover = mEntryTimeline->Duration() > 0.5f;
    const auto onEnd = [this, endsWithCover, done] {
        if (endsWithCover) {
            UICommonScreenFadeWindow::FadeInImmediately();
            UncoverScreen();
        }
        done();
    };
    mPlayableController.PlayEntryCameraClip(mEntryTimeline, true, Guard(this, onEnd));
}

// Plays the clip at time scale 1 and puts the old scale back afterwards. If the battle runs at 2,
// the clip plays at 1 and the scale is 2 again before `done` is called, so whatever `done` starts
// runs at the battle's own speed. The clip's object is destroyed at the end, so a clip can be
// passed here only once.
void BattleSceneStage::PlayAtNormalSpeed(Clip& cutScene, Done done) {
    const double timeScale = std::exchange(Clock::Instance().timeScale, 1);
    mPlayableController.PlayEntryCameraClip(&cutScene, false, Guard(this, [timeScale, done, clip = Ref(&cutScene)] {
        if (clip) clip->Owner().Destroy();
        Clock::Instance().timeScale = timeScale;
        done();
    }));
}

// The ships start their "appear" animation before the cut-scene is loaded. The callback refers to
// the fleet's own list of ships, which must therefore outlive the loading.
void BattleSceneStage::PlayEnemyAppearance(const std::string& cutScene, Done done) {
    const Ships& enemies = Battle().CurrentEnemyGroup()->ShipObjectsOnBattleField();
    for (const ShipObject* ship : enemies) ship->View().PlayAnimation("appear", true);
    LoadHidden<Clip>(GlobalDefine::CUTSCENE_PREFAB_PATH + cutScene, Guard(this, [this, &enemies, done](Clip* clip) {
                         // This comes before the null check, so that the screen is uncovered even
                         // if the cut-scene is missing.
                         UncoverScreen();
                         if (!clip) return done();
                         if (!clip->AvatarAnim.empty())
                             for (const ShipObject* ship : enemies) ship->View().PlayAvatarAnim(clip->AvatarAnim);
                         // The start and the end are reported to the hub as a pair. A missing clip
                         // reports neither of them.
                         Hub().OnCutsceneStart();
                         PlayAtNormalSpeed(*clip, Guard(this, [done] {
                             Hub().OnEntryCutsceneEnd();
                             done();
                         }));
                     }));
}

void BattleSceneStage::PlayEnemyCutScene(const std::string& name, Done done) {
    LoadHidden<Clip>(GlobalDefine::CUTSCENE_PREFAB_PATH + name, Guard(this, [this, done](Clip* clip) {
                         if (!clip) return done();
                         Hub().OnCutsceneStart();
                         // While this is set, MoveBetweenWaves keeps the enemy formation at its
                         // place in the moving layout. It is cleared as soon as the clip has
                         // ended.
                         mUpdateEnemyShipGroupPosition = true;
                         UICommonScreenFadeWindow::FadeOutImmediately();
                         PlayAtNormalSpeed(*clip, Guard(this, [this, done] {
                             mUpdateEnemyShipGroupPosition = false;
                             UICommonScreenFadeWindow::FadeInImmediately({}, UICommonScreenFadeWindow::kBelowPopUps);
                             Hub().OnEntryCutsceneEnd();
                             done();
                         }));
                     }));
}

// --- During the turns

void BattleSceneStage::TriggerSkillCloseup(ShipObject&, BattleSkillData& skill, Done done) {
    mSkillCloseupController.TriggerSkillCloseup(skill, std::move(done));
}

// Planes take long to arrive, so their close-up starts later.
void BattleSceneStage::PlayRandomCriticalCloseup(AttackWeaponType weapon, ShipObject& host, ShipObject& target,
                                                 bool isSingleTarget, float timeToHit) {
    // The close-up starts this long before the hit. With 3 seconds to the hit it starts after 1.8
    // seconds, and with 1 second it starts at once.
    constexpr float kSeenBeforeHit = 1.2f;
    // A ship may be gone when the delay is over, so both are held as references that are checked
    // before the clip plays.
    const auto play = [=, this, host = Ref(&host), target = Ref(&target)] {
        if (host && target) mPlayableController.PlayRandomCriticalCameraClip(weapon, *host, *target, isSingleTarget);
    };
    if (timeToHit <= kSeenBeforeHit) return play();
    Clock::Instance().game.After(timeToHit - kSeenBeforeHit, Guard(this, play));
}

void BattleSceneStage::TryAddTargetToExistingCloseup(ShipObject& target) {
    mPlayableController.TryAddTargetToExistingCameraClip(target);
}

void BattleSceneStage::TriggerCriticalHitImpulse(float force) {
    if (Rig()) Rig()->ImpulseController.TriggerCriticalHitImpulse(force);
}

// --- The rig's own cameras

void BattleSceneStage::InitBattleCamera() {
    if (Rig()) Rig()->InitBattleCamera();
}

void BattleSceneStage::ShowBattleEndCamera(const ShipGroup& winner) {
    if (Rig()) Rig()->ShowBattleEndCamera(GroupTrans(winner));
}

// Looks at the formation's own end point if it has one, or else at the winning group as a whole.
void BattleSceneStage::ShowBattleEndPvpCamera(const ShipGroup& winner) {
    SceneObject* point = FinalLookAtTrans(winner);
    if (Rig()) Rig()->ShowBattleEndPvpCamera(point ? point : GroupTrans(winner));
}

void BattleSceneStage::SetAcceptUserControlCamera(bool isAccepted) {
    mCameraController.SetAcceptUserControlCamera(isAccepted);
}

void BattleSceneStage::SetCameraBlend(int speedStep) {
    if (Rig()) Rig()->UpdateCameraBlenderWithIndex(speedStep);
}
