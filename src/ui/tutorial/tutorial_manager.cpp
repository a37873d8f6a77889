/*
 * Decides whether a tutorial may start, loads its steps and owns the one controller that plays
 * them. Requests by id, type, page or test all end in LoadAndStart, which locks touches, loads the
 * config and, in the load callback, creates, initialises and starts the controller. On completion
 * the reward is shown, the controller is released and the caller is told. DropTutorial is the way
 * out on failure: it stops the controller, clears the screen, unlocks touches and brings a player
 * who is still before the port into it. InitOnLogin resets the state of the session, and
 * ClearOnLogout stops what is running.
 */
#include "ui/tutorial/tutorial_manager.h"

#include "base/gathered.h"
#include "config/campaign_level_raw.h"
#include "config/tutorial_raw.h"
#include "engine/fingers.h"
#include "engine/ui/touches.h"
#include "framework/assets/asset_paths.h"
#include "items/item_packages.h"
#include "scenes/scene_load_manager.h"
#include "scenes/scene_view_define.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "services/tutorial/tutorial_service.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tutorial/first_tutorials.h"

namespace {

// The number of drops after which LoadAndStart refuses a tutorial. After one drop it can start
// again, after the second it is refused until InitOnLogin clears the counts.
constexpr int kTries = 2;

const TutorialService& Progress() { return Service<TutorialService>(); }

// A level without data counts as one without a star.
bool HasStarInLevel(int levelId) {
    const auto* level = Service<CampaignService>().CampaignData().GetCampaignLevel(levelId);
    return level && level->StatisticsInfo.star() != 0;
}

void ShowTutorialReward(const tutorial_raw& row) {
    if (const CommonItemList items = ItemsOfPackage(row.item_pkg); !items.empty()) UIClaimItemsWindow::Show(items);
}

}  // namespace

TutorialManager::TutorialManager() = default;
TutorialManager::~TutorialManager() = default;

// ClearOnLogout stops the controller but keeps it, so one left from the last session is released
// here.
void TutorialManager::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    ClearCurrentTutorialController();
    mDrops.clear();
    mTriggeredOpenPageTutorialOnLogin = false;
    mCustomTutorialControllerCreator.clear();
    AddCustomController<TutorialNewPlayerBattleController>(protocol::TutorialNewPlayerBattle);
}

// Maps the id of the first tutorial of this type to a factory for its controller. If the type has
// no row, nothing is registered. CreateController uses the plain controller for ids that are not
// in the map.
template <class Controller>
void TutorialManager::AddCustomController(protocol::TutorialType type) {
    if (const tutorial_raw* row = FirstTutorialOfType(type))
        mCustomTutorialControllerCreator[row->id] = []() -> std::unique_ptr<TutorialController> {
            return std::make_unique<Controller>();
        };
}

// Stops the tutorial, so that no further steps play on the login screen.
void TutorialManager::ClearOnLogout() {
    OnCompleted.Clear();
    if (mCurrentTutorialController) mCurrentTutorialController->Stop();
    // LoadAndStart locks touches and relies on its load callback to unlock them. A logout during
    // the load has to release that lock itself, before the load kit is disposed.
    if (std::exchange(mIsLoading, false)) SetTouchable(true);
    mAssetLoadKit.Dispose();
}

// --- State

bool TutorialManager::IsPlayingTutorial(protocol::TutorialType type) const {
    return IsPlayingTutorial() && mCurrentTutorialController->TutorialRaw().type == type;
}

// The pointer refers to the config held by the current step, so it should not be kept. It is null
// when nothing plays and when the current index has no step controller, as after a Stop.
const TutorialStepConfig* TutorialManager::CurrentStepConfig() const {
    const auto* step = IsPlayingTutorial() ? mCurrentTutorialController->GetCurrentStepController() : nullptr;
    return step ? &step->Config() : nullptr;
}

bool TutorialManager::IsTutorialCompleted(protocol::TutorialType type) const {
    return Progress().IsTutorialCompleted(type);
}

// A tutorial that is still loading occupies the slot too, although it has no controller yet. A
// completed one does not, even if its controller has not been released.
bool TutorialManager::IsSlotFree() const {
    return !mIsLoading && (!IsPlayingTutorial() || mCurrentTutorialController->IsCompleted());
}

bool TutorialManager::IsCanTriggerTutorial() const { return Progress().IsAvaTriggerTutorial() && IsSlotFree(); }

bool TutorialManager::IsCanTriggerTutorial(protocol::TutorialType type) const {
    return Progress().IsCanTriggerTutorial(type) && IsSlotFree();
}

bool TutorialManager::IsCanTriggerTutorial(int tutorialId) const {
    return Progress().IsCanTriggerTutorial(tutorialId) && IsSlotFree();
}

// --- Triggers

bool TutorialManager::IsTriggerConditionMet(const tutorial_raw& row) const {
    switch (static_cast<TriggerParamType>(row.trigger_param_type)) {
        case TriggerParamType::None: return true;
        case TriggerParamType::FinishCampaign: return HasStarInLevel(row.trigger_param1);
        // The formation window has to be visible and show exactly the level of the row: a
        // trigger_param1 of 12 matches only while the window's level has id 12.
        case TriggerParamType::CampaignLevelFormation: {
            const auto* team = UIWindowManager::Instance().GetWindow<UICampaignFormationWindow>();
            return team && team->Visible() && team->CampaignLevelRaw() &&
                   team->CampaignLevelRaw()->id == row.trigger_param1;
        }
        // Open from login until TryTriggerOpenPageTutorial has run once.
        case TriggerParamType::OpenPage: return !mTriggeredOpenPageTutorialOnLogin;
    }
    // A trigger type without a case above does not start its tutorial.
    return false;
}

// Goes through the rows in table order and stops at the first that starts. Starting comes last in
// the condition because it has side effects. The callback is copied, not moved, because several
// rows may be tried with it.
bool TutorialManager::TryStartTutorialFromPage(const std::string& url, Callback<void()> onCompleted) {
    return std::ranges::any_of(tutorial_raw::GetDataList(), [&](const tutorial_raw* row) {
        return IsTriggeredByPage(*row, url) && IsTriggerConditionMet(*row) && TryStartTutorial(row->id, onCompleted);
    });
}

bool TutorialManager::TryTriggerOpenPageTutorial() {
    const bool started = std::ranges::any_of(tutorial_raw::GetDataList(), [&](const tutorial_raw* row) {
        return static_cast<TriggerParamType>(row->trigger_param_type) == TriggerParamType::OpenPage &&
               IsTriggerConditionMet(*row) && TryStartTutorial(row->id);
    });
    // Must come after the search, because IsTriggerConditionMet reads this flag and would reject
    // every OpenPage row if it were set earlier. It is set even if nothing started, so there is
    // one attempt per login.
    mTriggeredOpenPageTutorialOnLogin = true;
    return started;
}

// --- Starting

bool TutorialManager::TryStartTutorial(int tutorialId, Callback<void()> onCompleted) {
    return IsCanTriggerTutorial(tutorialId) && StartTutorial(tutorialId, 0, std::move(onCompleted), false);
}

bool TutorialManager::TryStartTutorial(protocol::TutorialType type, Callback<void()> onCompleted) {
    return TryStartTutorialFromStep(type, 0, std::move(onCompleted));
}

bool TutorialManager::TryStartTutorialFromStep(protocol::TutorialType type, int stepIndex,
                                               Callback<void()> onCompleted) {
    return IsCanTriggerTutorial(type) &&
           StartTutorial(FirstTutorialOfType(type)->id, stepIndex, std::move(onCompleted), false);
}

bool TutorialManager::TryStartTutorialFromStep(protocol::TutorialType type, const std::string& stepName,
                                               Callback<void()> onCompleted) {
    // The name is captured by value, because this runs only when the config has loaded, after the
    // caller's string may be gone.
    const auto start = Unguarded(
        [stepName](TutorialController& controller, Callback<void()> done) { controller.Start(stepName, done); });
    return IsCanTriggerTutorial(type) && LoadAndStart(FirstTutorialOfType(type)->id, start, std::move(onCompleted));
}

// Skips the IsCanTriggerTutorial check, so finished or locked tutorials can be tried out. The
// conditions in LoadAndStart still apply.
void TutorialManager::TriggerStartTutorialForTest(int tutorialId, int step) {
    StartTutorial(tutorialId, step, {}, true);
}

bool TutorialManager::StartTutorial(int tutorialId, int step, Callback<void()> onCompleted, bool isTest) {
    // Both the handler and IsTest must be set before Start: it reads IsTest to decide whether to
    // ask the server, and a tutorial without playable steps can complete inside it.
    const auto start = Guard(this, [this, step, isTest](TutorialController& controller, Callback<void()> done) {
        controller.OnCompleted.Add(this, &TutorialManager::OnTutorialControllerCompleted);
        controller.IsTest = isTest;
        controller.Start(done, step);
    });
    return LoadAndStart(tutorialId, start, std::move(onCompleted));
}

bool TutorialManager::LoadAndStart(int tutorialId, StartPlaying start, Callback<void()> onCompleted) {
    const tutorial_raw* row = tutorial_raw::GetData(tutorialId);
    // Refuses an unknown id, a second load while one is running, and a tutorial that was dropped
    // too often.
    if (!row || mIsLoading || mDrops[tutorialId] >= kTries) return false;
    // Runs inside the controller's own Complete. The controller is released before onCompleted, so
    // that the caller can start the next tutorial from there.
    const auto complete = Guard(this, [this, row, onCompleted] {
        ShowTutorialReward(*row);
        ClearCurrentTutorialController();
        onCompleted();
    });
    const auto play = Guard(this, [this, row, start, complete](TutorialGuideConfigAsset* steps) {
        // The flag and the touch lock are cleared before anything else, so that they are also
        // released when the config is missing. In that case steps is null, and DropTutorial makes
        // sure the player still reaches the port.
        mIsLoading = false;
        SetTouchable(true);
        ClearCurrentTutorialController();
        if (!steps) return DropTutorial();
        mCurrentTutorialController = CreateController(row->id);
        mCurrentTutorialController->Init(*steps, *row);
        start(*mCurrentTutorialController, complete);
    });
    // Set before the load begins. If the callback came at once and these lines ran after it, the
    // flag and the lock would stay on with nothing to clear them.
    mIsLoading = true;
    SetTouchable(false);
    mAssetLoadKit.LoadAsync<TutorialGuideConfigAsset>(
        GlobalDefine::TUTORIAL_ASSET_CONFIG_PATH + row->config_name + ".asset", play);
    return true;
}

std::unique_ptr<TutorialController> TutorialManager::CreateController(int tutorialId) const {
    const auto custom = mCustomTutorialControllerCreator.find(tutorialId);
    return custom != mCustomTutorialControllerCreator.end() ? custom->second() : std::make_unique<TutorialController>();
}

// --- The current tutorial

bool TutorialManager::TryContinuePlayStep() {
    // Repeats the check of ContinuePlayStep, which returns nothing, to be able to tell the caller
    // whether the tutorial went on.
    const TutorialStepConfig* step = CurrentStepConfig();
    if (!step || !step->IsPauseNextStep) return false;
    mCurrentTutorialController->ContinuePlayStep();
    return true;
}

bool TutorialManager::TryFinishTutorialCurrentStep(protocol::TutorialType type) {
    auto* step = IsPlayingTutorial(type) ? mCurrentTutorialController->GetCurrentStepController() : nullptr;
    // End may complete the step and with it the whole tutorial, so afterwards the pointer is only
    // compared with null.
    if (step) step->End();
    return step != nullptr;
}

void TutorialManager::SetTutorialCurrentStepVisible(bool visible) {
    if (IsPlayingTutorial()) mCurrentTutorialController->SetVisible(visible);
}

// The slot is empty at once, but the controller is destroyed later, because this is also reached
// from the controller's own methods, such as Complete and OnStartAnswer.
void TutorialManager::ClearCurrentTutorialController() { DestroyLater(std::move(mCurrentTutorialController)); }

// The drop is counted and the controller stopped before it is released, since both need it. The
// player gets no reward, and the caller's onCompleted is not called.
void TutorialManager::DropTutorial() {
    if (IsPlayingTutorial()) {
        ++mDrops[mCurrentTutorialController->TutorialRaw().id];
        mCurrentTutorialController->Stop();
    }
    ClearCurrentTutorialController();
    UILoading::Hide();
    UICommonScreenFadeWindow::FadeOut();  // a step may have covered the screen
    SetTouchable(true);
    EnterPortUnlessInside();
}

// The scenes a player can be in before entering the port. In other scenes EnterPortUnlessInside
// does nothing, so a dropped tutorial leaves the player there.
bool TutorialManager::IsBeforePort() {
    const auto scene = SceneLoadManager::Instance().CurrentScene();
    return scene == SceneViewDefine::Login || scene == SceneViewDefine::Battle ||
           scene == SceneViewDefine::PlayerSelectShip;
}

void TutorialManager::EnterPortUnlessInside() {
    if (IsBeforePort()) SceneLoadManager::Instance().LoadScene(SceneViewDefine::Lobby);
}

// --- Touch lock

void TutorialManager::SetTouchable(bool touchable) {
    SetUITouchable(touchable);
    Fingers::Instance().SetEnabled(touchable && UIWindowManager::Instance().IsTouchable());
}

// Locks the UI by letting the tutorial mask layer catch the touches, hence the inverted value.
// Without that layer, only the reset happens.
void TutorialManager::SetUITouchable(bool touchable) {
    ui::Touches::Instance().Reset();
    if (ui::Component* mask = UILayerManager::Instance().GetLayer(UILayerOrder::TUTORIAL_MASK))
        mask->SetCatchesTouches(!touchable);
}

GATHERED(TextTypes& types) { types.AddRecord<TutorialGuideConfigAsset>("TutorialGuideConfigAsset"); }
