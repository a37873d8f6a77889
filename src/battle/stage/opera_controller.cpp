/*
 * Runs scripted actions in a battle, such as tutorial taps, dialogs and changes to ships or
 * weather. FindBattleOperaActionConfig looks up the action for a trigger, and ExecuteOperaAction
 * holds the battle timer and starts PlaySteps, which performs the steps one after another. A step
 * reports its end through a callback, and after the last one EndCurrentTutorialAction releases the
 * timer and tells the caller. Only one action runs at a time. Whether the player may give input is
 * remembered from one action to the next until Reset.
 */
#include "battle/stage/opera_controller.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/stage/battle_scene_stage.h"
#include "config/tutorial_raw.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "framework/assets/asset_paths.h"
#include "framework/settings/ab_test.h"
#include "protocol/player/tutorial.pb.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/battle/battle_window.h"
#include "ui/battle/hull_touch_area.h"
#include "ui/battle/skill_icon.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/story/dialog_window.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/guide_finger_window.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr const char* kColorIllustration = "ui://7opqqkt1b9i3rfznt";

UIBattleWindow* BattleWindow() { return UIWindowManager::Instance().GetWindow<UIBattleWindow>(); }

// Any click type other than PlayerShip selects the enemy fleet. ChangeShipAttr uses this too, so
// the click type also decides whose ship is changed.
ShipObject* ShipOfStep(const BattleOperaStepConfig& step) {
    const bool isOwn = step.ClickActionType == ClickType::PlayerShip;
    return (isOwn ? Battle().PlayerShipGroup() : Battle().CurrentEnemyGroup())->GetShipAt(step.PositionIndex);
}

// Calls `done` at once if there is nothing to tap.
void ForceClick(const BattleOperaStepConfig& step, Callback<void()> done) {
    const UIBattleWindow* window = BattleWindow();
    if (!window || step.ClickActionType == ClickType::CombatItem) return done();
    const int angle = step.ClickTipsRotateAngle;
    if (step.ClickActionType == ClickType::Skill) {
        ui::Object* button = window->SkillPanel().GetSkillButtonAt(step.SkillIndex);
        if (!button) return done();
        return UIGuideFingerWindow::ShowFinger(button, angle, FingerMaskType::CIRCLE, true, true, {}, done);
    }
    const ShipObject* ship = ShipOfStep(step);
    const auto* marks = window->FloatsOver(ship);
    ui::Object* hull = marks ? &marks->HullArea() : nullptr;
    // A visible hull area is preferred. Otherwise the window's general click area for the ship is
    // used.
    ui::Object* area = hull && hull->Visible() ? hull : window->GetUIShipClickArea(ship);
    if (!area) return done();
    // The marks over the ship can disappear before the finger window is ready, so they are checked
    // again here.
    const auto lightAll = Unguarded([marks = Ref(marks)](UIGuideFingerWindow* finger) {
        if (!marks) return;
        finger->SetStopUpdateFingerRect(true);
        // The ship's rectangle is given in the space of the hull area's parent and has to be
        // converted to that of the finger window.
        finger->SetFingerRect(marks->HullArea().Parent()->TransformRect(marks->ShipPlace(), *finger->GetComponent()));
    });
    UIGuideFingerWindow::ShowFinger(area, angle, FingerMaskType::RECTANGLE, true, true, lightAll, done);
}

// The change is added to the present value: 100 with a change of -30 becomes 70. Nothing happens
// if there is no ship at the position.
void ChangeShipAttr(const BattleOperaStepConfig& step) {
    const auto attribute = static_cast<Attr>(step.AttributeId);
    if (ShipObject* ship = ShipOfStep(step))
        ship->Data().SetShipBasicAttribute(attribute, ship->GetShipAttribute(attribute) + step.AttrChangeValue);
}

// The steps continue even if the server answers with an error, because `done` follows the message
// box in either case. Without a current tutorial nothing is sent.
void SyncFinishTutorial(Callback<void()> done) {
    const TutorialController* tutorial = TutorialManager::Instance().CurrentTutorialController();
    if (!tutorial) return done();
    LogInfo("Send finish tutorial id: {}", tutorial->TutorialRaw().id);
    Service<TutorialService>().SendFinishTutorialIdMsg(
        tutorial->TutorialRaw().id, Unguarded([done](const protocol::FinishTutorialIdAckMsg& answer) {
            CommonMessageBoxData::TryShowServerErrorMessageBox<protocol::FinishTutorialIdAckMsg>(answer.ret(),
                                                                                                 "LOC_ERROR");
            done();
        }));
}

// In the tutorial, auto-play can be turned on before the player has unlocked it.
void SetAutoPlay(bool isOn) {
    if (isOn && !Battle().Info().IsTutorialMode() && !BattleInfoBase::CanPlayerSwitchAutoPlay()) return;
    // ToggleAutoPlay only flips the state, so it must not be called when the state is already
    // right.
    if (GamePlay().AutoPlayEnabled() != isOn) GamePlay().ToggleAutoPlay();
}

}  // namespace

void BattleOperaController::Reset() {
    mBattleOperaConfig = mBattleTutorialConfig = nullptr;
    // Dropped before the action is ended below, so that the caller of a cancelled action is not
    // told that it has finished.
    mCurrentActionCallback = nullptr;
    mDisableUnselectCombatItem = false;
    EndCurrentTutorialAction();
    // A cancelled wait no longer gives touch input back itself, so this is done here. The next
    // line does the same for input that a step has disabled.
    if (std::exchange(mIsWaitingTime, false)) ui::Stage::Instance().Root().SetTouchable(true);
    if (!std::exchange(mAcceptPlayerInput, true)) TutorialManager::SetTouchable(true);
}

// The triggered marks are cleared, so that actions which have already run can be found again.
void BattleOperaController::InitializeBattleOpera(BattleOperaConfigAsset& config) {
    mBattleOperaConfig = &config;
    config.ResetTriggeredFlag();
}

void BattleOperaController::InitializeBattleTutorial(BattleOperaConfigAsset& config) {
    mBattleTutorialConfig = &config;
    config.ResetTriggeredFlag();
}

// The tutorial's actions take precedence over the battle's own. Returns null if neither config has
// an action for this trigger, round and turn.
BattleOperaActionConfig* BattleOperaController::FindBattleOperaActionConfig(
    BattleOperaActionTriggerType triggerType) const {
    const int round = Battle().CurrentRoundIndex(), turn = Battle().CurrentTurnCount();
    for (BattleOperaConfigAsset* config : {mBattleTutorialConfig, mBattleOperaConfig})
        if (auto* action = config ? config->GetBattleAction(triggerType, round, turn) : nullptr) return action;
    return nullptr;
}

void BattleOperaController::ExecuteOperaAction(BattleOperaActionConfig& operaActionConfig,
                                               Callback<void()> onActionEnd) {
    // A second action is not queued. It is skipped and its caller continues at once.
    if (IsInAction()) return onActionEnd();
    // The callback and the routine must be set before PlaySteps starts, because an action whose
    // steps all finish at once can end within this call.
    mCurrentActionCallback = std::move(onActionEnd);
    mCurrentRoutine = std::make_unique<Tracked>();
    Battle().Timer().HoldForStory(true);
    UILoading::ShowEmptyUI();
    PlaySteps(*mCurrentRoutine, &operaActionConfig);
}

// End the action before calling back, because the next action may start at once.
void BattleOperaController::EndCurrentTutorialAction() {
    // Taking the routine away makes this run once for each action. Further calls return here.
    if (!std::exchange(mCurrentRoutine, nullptr)) return;
    // The battle may already be gone when a reset ends the action.
    if (BattleManager::sInstance) Battle().Timer().HoldForStory(false);
    HideIllustration();
    UILoading::Hide();
    // The member is emptied before the call, so that a callback which starts the next action can
    // store its own callback there.
    std::exchange(mCurrentActionCallback, nullptr)();
}

// Performs the steps in order. Steps that finish at once follow each other in the same frame, and
// the others are awaited.
Task<> BattleOperaController::PlaySteps(const Tracked&, BattleOperaActionConfig* action) {
    for (int index = 0; const Step& step : action->StepConfigs) {
        UILoading::Hide();
        UILoading::ShowEmptyUI();
        // Touch input is on during each step, even after a step has disabled it for the player,
        // because a step may need a tap. After the step it returns to what mAcceptPlayerInput
        // says.
        TutorialManager::SetTouchable(true);
        Batch work;
        Perform(step, work.Join());
        TrackTutorialInfo(action->ActionIndex, index, true);
        if (work.IsRunning()) {
            co_await work.Ended();
            co_await NextFrame();  // lets the step's window close before the next step
        }
        // Set after each finished step and not at the end of the action, so an action that is
        // cancelled during its first step stays unmarked.
        action->IsTriggered = true;
        TutorialManager::SetTouchable(mAcceptPlayerInput);
        // The index increases only after this call, so that the start and the end of a step are
        // tracked under the same number.
        TrackTutorialInfo(action->ActionIndex, index++, false);
    }
    EndCurrentTutorialAction();
}

// Steps that the player watches or has to answer lock the camera until they end. Sending the
// tutorial's end does not, and the remaining types finish within the call.
void BattleOperaController::Perform(const Step& step, Callback<void()> done) {
    switch (step.StepActionType) {
        case StepType::Dialog: return PlayDialog(step, HoldCameraUntil(done));
        case StepType::ForceClick: return ForceClick(step, HoldCameraUntil(done));
        case StepType::WaitTime: return WaitTime(step.KeepWaitTime, HoldCameraUntil(done));
        case StepType::SyncFinishTutorial: return SyncFinishTutorial(done);
        case StepType::ShowStoryBoard: return PlayStory(step, HoldCameraUntil(done));
        default: PerformAtOnce(step), done();
    }
}

void BattleOperaController::PerformAtOnce(const Step& step) {
    switch (step.StepActionType) {
        using enum StepType;
        case ChangeWeather: return Battle().WeatherController().ChangeCurrentWeather(step.WeatherType);
        case ForceBattleEnd: return GamePlay().PlayerSurrender();
        // In this switch the bare names mean the step types, so functions with the same names need
        // their scope in front.
        case StepType::ShowIllustration: return BattleOperaController::ShowIllustration(step.ShowIllustrationType);
        case StepType::HideIllustration: return BattleOperaController::HideIllustration();
        case StepType::ChangeShipAttr: return ::ChangeShipAttr(step);
        case ResetAutoPlayAndBattleSpeed: return Battle().ResetBattleConfig();
        case ChangeBgm: return mStage.PlaySpecialBattleBgm(step.BGM);
        case DisableCombatItemUnselect: mDisableUnselectCombatItem = step.DisableUnselectCombatItem; break;
        // Takes effect when PlaySteps applies it after this step, and lasts beyond the action
        // until a step enables input again or Reset is called.
        case DisablePlayerInput: mAcceptPlayerInput = false; break;
        case EnablePlayerInput: mAcceptPlayerInput = true; break;
        case EnableAutoPlay: return SetAutoPlay(true);
        case DisableAutoPlay: return SetAutoPlay(false);
        case EnablePlayerClickShip: Hub().CanClickShip = true; break;
        case DisablePlayerClickShip: Hub().CanClickShip = false; break;
        default: break;
    }
}

// Locks the camera at once, while the step's arguments are still being built, and returns a
// callback that unlocks it before calling `done`. The earlier state is restored and not simply
// switched on, so a camera that was already locked stays locked.
Callback<void()> BattleOperaController::HoldCameraUntil(Callback<void()> done) {
    BattleCameraController& camera = mStage.CameraController();
    const bool wasAccepted = camera.AcceptUserControlCamera();
    camera.SetAcceptUserControlCamera(false);
    return Guard(this, [&camera, wasAccepted, done] {
        camera.SetAcceptUserControlCamera(wasAccepted);
        done();
    });
}

void BattleOperaController::PlayDialog(const Step& step, Callback<void()> done) {
    UIDialogWindow::ShowDialog(mStage.Loader().ObjectLoader(), step.DialogConfigPath, false, Guard(this, [done] {
                                   UICommonScreenFadeWindow::FadeOut();
                                   done();
                               }));
}

// The story is skipped if the A/B test switches it off.
void BattleOperaController::PlayStory(const Step& step, Callback<void()> done) {
    if (ABTest::Instance().IsSwitchEnabled(AB_TEST_SWITCH::DISABLE_1ST_STORY)) return done();
    const auto end = Guard(this, [done] {
        done();
        // This still comes before the next step, because PlaySteps waits one more frame after a
        // step that took time.
        UICommonScreenFadeWindow::FadeInImmediately();
    });
    UIStoryInfoWindow::ShowDialog(mStage.Loader().ObjectLoader(), GetPathWithoutExt(step.StoryConfigPath), end, {},
                                  false, true);
}

void BattleOperaController::WaitTime(float seconds, Callback<void()> done) {
    // Tells Reset that the whole UI is blocked, in case the wait is cancelled before its time is
    // over.
    mIsWaitingTime = true;
    ui::Stage::Instance().Root().SetTouchable(false);
    DelayedCall(seconds, Guard(this, [this, done] {
                    mIsWaitingTime = false;
                    ui::Stage::Instance().Root().SetTouchable(true);
                    done();
                }));
}

void BattleOperaController::ShowIllustration(IllustrationType type) {
    UIBattleWindow* window = BattleWindow();
    if (!window || type != IllustrationType::ColorIllustration) return;
    // Removes an earlier illustration first, because only the latest one is remembered and could
    // be disposed later.
    HideIllustration();
    ui::Component& screen = *window->GetComponent<ui::Component>();
    mIllustration = ui::Packages::Instance().Create(kColorIllustration);
    if (!mIllustration) return;
    mIllustration->SetSize(screen.Size());
    screen.AddChild(mIllustration);
}

// May be called when nothing is shown. EndCurrentTutorialAction calls it too, so an illustration
// does not outlast its action.
void BattleOperaController::HideIllustration() {
    if (ui::Object* illustration = std::exchange(mIllustration, nullptr)) illustration->Dispose();
}

// Reports nothing unless both a battle tutorial config and a current tutorial exist, so story
// actions in ordinary battles are not tracked.
void BattleOperaController::TrackTutorialInfo(int actionIndex, int stepIndex, bool isStart) const {
    const TutorialController* tutorial = TutorialManager::Instance().CurrentTutorialController();
    if (!mBattleTutorialConfig || !tutorial) return;
    const int id = tutorial->TutorialRaw().id, step = tutorial->CurrentStepIndex();
    // Combines both indices into one number that counts steps from 1: action 2 with step index 0
    // gives 201, and action 3 with step index 4 gives 305. The numbers stay distinct as long as an
    // action has at most 100 steps.
    const int battleStep = actionIndex * 100 + stepIndex + 1;
    const std::string& name = tutorial->Config().name;
    HotfixThinkingAnalyticsHelper::TrackClientGuideStep(id, step, battleStep, name, true, isStart);
    TrackAnalysisManager::Instance().TrackBattleTutorialStep(id, step, battleStep, name, isStart);
}
