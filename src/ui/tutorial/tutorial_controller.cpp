/*
 * Plays the steps of one tutorial in order. Init builds a step controller for each config entry
 * that has one, keyed by its index in the config, so Init has to come before Start. Start locks
 * touches and, unless it is a test or the config needs no permission, asks the server first. From
 * there PlayNextStep starts the step at mCurrentStepIndex, and the step's callback leads through
 * OnStepComplete back to PlayNextStep, until the index leaves the list and Complete runs. A
 * pausing step breaks this loop until ContinuePlayStep is called, and Stop ends it by emptying the
 * map of step controllers.
 */
#include "ui/tutorial/tutorial_controller.h"

#include "config/tutorial_raw.h"
#include "protocol/player/tutorial.pb.h"
#include "services/analytics/attribution.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/service_manager.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/common/common_message_box.h"
#include "ui/common/ui_loading.h"
#include "ui/pop_tips/pop_tips_manager.h"
#include "ui/tutorial/battle_steps.h"
#include "ui/tutorial/flow_steps.h"
#include "ui/tutorial/scene_steps.h"
#include "ui/tutorial/tutorial_manager.h"
#include "ui/tutorial/ui_steps.h"

namespace {

// Returns null for Custom, which Init hands to CreateCustomStepController instead, and for
// BuildingCameraMask, which has no controller. PlayNextStep skips the entries left without one.
std::unique_ptr<TutorialStepController> CreateStepController(EStepType type) {
    using enum EStepType;
    switch (type) {
        case Finger: return std::make_unique<TutorialFingerStepController>();
        case Dialog: return std::make_unique<TutorialDialogStepController>();
        case AdvancedDialog: return std::make_unique<TutorialAdvanceDialogStepController>();
        case ClickNextStep: return std::make_unique<TutorialClickNextStepController>();
        case OpenPage: return std::make_unique<TutorialOpenPageStepController>();
        case SetUIVisible: return std::make_unique<TutorialSetLobbyUIVisibilityStepController>();
        case SyncFinishTutorial: return std::make_unique<TutorialSyncFinishStepController>();
        case GoToStep: return std::make_unique<TutorialGotoStepController>();
        case CheckTutorialAndAutoFinish: return std::make_unique<TutorialCheckAndAutoFinishStepController>();
        case PreLoadData: return std::make_unique<TutorialPreLoadDataStepController>();
        case TriggerTutorial: return std::make_unique<TutorialTriggerStepController>();
        case CustomConfigData: return std::make_unique<TutorialConfigDataStepController>();
        case TutorialBattle: return std::make_unique<TutorialBattleStepController>();
        case PveBattle: return std::make_unique<TutorialPveBattleStepController>();
        case EnterMiniGame: return std::make_unique<TutorialEnterMiniGameStepController>();
        case Battling: return std::make_unique<TutorialBattlingStepController>();
        case PlayerSelectShip: return std::make_unique<TutorialLoadSelectShipSceneStepController>();
        case LoadPrefabAndPlay: return std::make_unique<TutorialLoadPrefabAndPlayStepController>();
        case CameraFocusBuilding: return std::make_unique<TutorialCameraFocusBuildingStepController>();
        case CameraFocusPosition: return std::make_unique<TutorialCameraFocusPositionStepController>();
        case ResetLobbyCamera: return std::make_unique<TutorialResetLobbyCameraStepController>();
        default: return nullptr;
    }
}

}  // namespace

// Works on the copy in mConfig, not on the caller's config, so the entries passed to the steps
// live as long as this controller. The row is kept as a pointer and must outlive it.
void TutorialController::Init(const TutorialGuideConfigAsset& config, const tutorial_raw& row) {
    mConfig = config;
    mTutorialRaw = &row;
    for (int index = 0; index < std::ssize(mConfig.StepConfigs); ++index) {
        const TutorialStepConfig& entry = mConfig.StepConfigs[index];
        auto step = entry.StepType == EStepType::Custom ? CreateCustomStepController(entry)
                                                        : CreateStepController(entry.StepType);
        if (!step) continue;
        // Compares addresses, which works because entry is a reference into the same vector. Two
        // steps with equal contents are still told apart.
        step->IsLastStep = &entry == &mConfig.StepConfigs.back();
        step->Init(entry);
        mStepControllers[index] = std::move(step);
    }
}

// Turns the name into an index: a match on the third entry starts at step 2. If several steps
// share the name, the first one wins.
void TutorialController::Start(const std::string& stepName, Callback<void()> onCompleted) {
    const auto& steps = mConfig.StepConfigs;
    const auto found = std::ranges::find(steps, stepName, &TutorialStepConfig::Name);
    if (found != steps.end()) Start(std::move(onCompleted), static_cast<int>(found - steps.begin()));
}

// Clears the OnStepCompleted handlers, so those added before this call are lost. A startStep
// outside the list plays nothing: with 5 steps, 5 leads PlayNextStep straight to Complete.
void TutorialController::Start(Callback<void()> onCompleted, int startStep) {
    UILoading::ShowEmptyUI();
    OnStepCompleted.Clear();
    mOnCompleted = std::move(onCompleted);
    mCurrentStepIndex = startStep;
    mIsCompleted = false;
    mVisible = true;
    LogInfo("Send start tutorial id: {}", mTutorialRaw->id);
    TutorialManager::SetTouchable(false);
    PopTipsManager::Instance().StopPlayImmediatelyOnce();
    // With the server involved, the empty loading UI and the touch lock stay in place until
    // OnStartAnswer, which then plays the first step.
    if (!IsTest && mConfig.IsSyncMsg) return AskToStart();
    UILoading::Hide();
    PlayNextStep();
}

void TutorialController::AskToStart() {
    Service<TutorialService>().SendStartTutorialIdMsg(mTutorialRaw->id,
                                                      Guard(this, &TutorialController::OnStartAnswer));
}

// If the server refuses to start the tutorial, drops it. New players who have not reached the port can retry instead,
// because they get their first ship in the tutorial.
void TutorialController::OnStartAnswer(const protocol::StartTutorialIdAckMsg& answer) {
    using Box = CommonMessageBoxData;
    // DropTutorial stops this controller and hands it to DestroyLater, so nothing may follow it
    // here.
    if (answer.ret() != protocol::RcOk && !TutorialManager::IsBeforePort()) {
        Box::TryShowServerErrorMessageBox<protocol::StartTutorialIdAckMsg>(answer.ret(), "LOC_ERROR");
        return TutorialManager::Instance().DropTutorial();
    }
    // Touches must be unlocked and the loading UI hidden before the message box appears, or the
    // player could not press its buttons.
    TutorialManager::SetTouchable(true);
    UILoading::Hide();
    if (answer.ret() == protocol::RcOk) return PlayNextStep();
    Box::TryShowServerErrorMessageBox<protocol::StartTutorialIdAckMsg>(
        answer.ret(), "LOC_ERROR", "", CommonMessageBoxType::ConfirmOkAndCancel,
        Guard(this,
              [this] {
                  // Puts back the loading UI and the touch lock that were removed for the message
                  // box, so that the repeated request waits under the same conditions as the
                  // first.
                  UILoading::ShowEmptyUI();
                  TutorialManager::SetTouchable(false);
                  AskToStart();
              }),
        &TutorialManager::EnterPortUnlessInside, "LOC_RETRY");
}

// The playing step is looked up first, because the lookup finds nothing once the map is empty.
// Emptying the map before the step's Stop matters too: if the step reports completion while
// stopping, OnStepComplete finds no current step and does not move on. The pointer is used after
// its owner was given away, which relies on DestroyLater delaying the destruction. The completion
// callback is not called.
void TutorialController::Stop() {
    TutorialStepController* playing = GetCurrentStepController();
    for (auto& [index, step] : std::exchange(mStepControllers, {})) DestroyLater(std::move(step));
    if (playing) playing->Stop();
    UILayerManager::Instance().SetLayerVisible(UILayerOrder::DEFAULT, true);
}

// Also null after Stop, and for an index whose step type has no controller.
TutorialStepController* TutorialController::GetCurrentStepController() const {
    const auto found = mStepControllers.find(mCurrentStepIndex);
    return found == mStepControllers.end() ? nullptr : found->second.get();
}

void TutorialController::SetVisible(bool visible) {
    if (TutorialStepController* step = GetCurrentStepController()) step->SetVisible(visible);
}

// --- From step to step

bool TutorialController::IsAtStep() const {
    return mCurrentStepIndex >= 0 && mCurrentStepIndex < std::ssize(mConfig.StepConfigs);
}

// Has an effect only if the current step is a pausing one, so a stray call cannot skip a normal
// step. OnStepComplete leaves the index on the paused step, hence the increment here.
void TutorialController::ContinuePlayStep() {
    const TutorialStepController* step = GetCurrentStepController();
    if (!step || !step->Config().IsPauseNextStep) return;
    ++mCurrentStepIndex;
    PlayNextStep();
}

// Passes over entries without a controller: if step 1 has none, it is logged and step 2 plays at
// once. The loop ends as soon as a step is started, since that step's callback carries on from
// there.
void TutorialController::PlayNextStep() {
    for (; IsAtStep(); ++mCurrentStepIndex) {
        if (TutorialStepController* step = GetCurrentStepController()) return PlayStep(*step);
        LogError("Step {} of the tutorial {} is skipped: nothing plays a {}", mCurrentStepIndex, mConfig.name,
                 EnumName(mConfig.StepConfigs[mCurrentStepIndex].StepType));
    }
    Complete();
}

void TutorialController::PlayStep(TutorialStepController& step) {
    // The callback reports this saved index, so the end event carries the same number as the start
    // event. The end is tracked before OnStepComplete, which may start the next step and track
    // that one.
    const int index = mCurrentStepIndex;
    UILoading::ShowEmptyUI();
    LogInfo("Play tutorial step at index={} t={:.2f}", index, Clock::Instance().real.Now());
    step.IsTest = IsTest;
    TrackStep(index, true);
    step.Start(Guard(this, [this, index] {
        TrackStep(index, false);
        OnStepComplete();
    }));
    // If Start completes the step at once, the callback has already moved on by now, and this
    // still applies to the step that was passed in, not to the current one.
    step.SetVisible(mVisible);
}

void TutorialController::TrackStep(int index, bool isStart) const {
    if (IsTest) return;
    HotfixThinkingAnalyticsHelper::TrackClientGuideStep(mTutorialRaw->id, index, 0, mConfig.name, false, isStart);
    TrackAnalysisManager::Instance().TrackTutorialStep(mTutorialRaw->id, index, 0, mConfig.name, isStart);
}

void TutorialController::OnStepComplete() {
    const TutorialStepController* step = GetCurrentStepController();
    if (!step) return;
    LogInfo("End tutorial step at index={} t={:.2f}", mCurrentStepIndex, Clock::Instance().real.Now());
    // Raised before the index changes, so that handlers see the finished step as the current one.
    OnStepCompleted.Raise(mCurrentStepIndex, step->Config());
    UILoading::Hide();
    // The index stays on the finished step, because ContinuePlayStep and TutorialManager read
    // IsPauseNextStep from the current step.
    if (step->Config().IsPauseNextStep) return;
    mCurrentStepIndex = NextStepIndex(*step);
    PlayNextStep();
}

// An automatic finish returns the number of steps, which is one past the last index: with 6 steps
// it returns 6, and PlayNextStep goes to Complete. A jump may lead forwards or backwards. All
// other steps go on to the next index.
int TutorialController::NextStepIndex(const TutorialStepController& step) const {
    const auto* check = dynamic_cast<const TutorialCheckAndAutoFinishStepController*>(&step);
    if (check && check->IsCanAutoFinish()) return static_cast<int>(std::ssize(mConfig.StepConfigs));
    const auto* jump = dynamic_cast<const TutorialGotoStepController*>(&step);
    return jump && jump->IsSkip() ? jump->GoToStep() : mCurrentStepIndex + 1;
}

// The completed flag is set before the callbacks, because TutorialManager treats a completed
// controller as a free slot. The callback that the manager passes in releases this controller
// through DestroyLater, and the lines after it still use the members, so immediate destruction
// would break them.
void TutorialController::Complete() {
    mIsCompleted = true;
    IsTest = false;
    TutorialManager::SetTouchable(true);  // the last step may have left touches locked
    OnStepsCompleted();
    mOnCompleted();
    OnCompleted.Raise(*mTutorialRaw);
    OnCompleted.Clear();
    UILoading::Hide();
    AdjustHelper::TrackFinishTutorial(mTutorialRaw->id);
}
