/*
 * Plays the tutorial steps that show or change something in the UI: a finger, a dialog, both
 * together, a wait for a tap, a window or a layer. The base Start unlocks touches, so the steps
 * with a finger, a dialog or a tap lock them again at once and open them a breath after their
 * content is there. The way out leads through End to the base class, in several steps after a
 * further breath or a fade. Finger and dialog arrive through callbacks, possibly after the step
 * has ended, so the step with both keeps mHasEnded to recognize late ones.
 */
#include "ui/tutorial/ui_steps.h"

#include "engine/ui/controller.h"
#include "engine/ui/list.h"
#include "engine/ui/packages.h"
#include "engine/ui/touches.h"
#include "engine/ui/transition.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/story/dialog_window.h"
#include "ui/tutorial/guide_finger_window.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr float kBreath = 0.1f;  // in seconds; prevents one tap from counting for two steps

void AfterBreath(Callback<void()> call) { Clock::Instance().game.After(kBreath, std::move(call)); }

// The flag doubles as the page index: page 1 when on, page 0 when off. The controller and the
// transition are both optional.
void Highlight(ui::Component& component, bool on) {
    if (ui::Controller* pages = component.GetController("TutorialMG")) pages->SetSelectedIndex(on);
    ui::Transition* glow = component.GetTransition("TutorialMG");
    if (glow && on) glow->Play(ui::Transition::kForever, 0);
    if (glow && !on) glow->Stop();
}

}  // namespace

// --- Pointing

void TutorialPointingStepController::PointAt(const FingerStep& finger) {
    // The search can take up to 15 seconds and passes null if the target has not appeared. Touches
    // are locked meanwhile, so without a target the player could not go on, and the tutorial has
    // to be dropped.
    const auto show = Guard(this, [this, finger](ui::Object* target) {
        if (target) return ShowFinger(*target, finger);
        LogWarning("The tutorial is dropped: its finger finds no target in {}", finger.Url);
        TutorialManager::Instance().DropTutorial();
    });
    TutorialFingerStepController::FindTargetObject(finger.Url, finger.ChildPath, {}, show);
}

void TutorialPointingStepController::ShowFinger(ui::Object& target, const FingerStep& finger) {
    const auto onShown = Guard(this, [this](UIGuideFingerWindow* window) {
        mGuideFingerWindow = window;
        // This waits a breath before it unlocks anything, so OnFingerShown still gets the chance
        // to hide the window first.
        LetPlayerTap();
        OnFingerShown(*window);
    });
    UIGuideFingerWindow::ShowFinger(&target, finger.FingerDirRotation, finger.FingerMaskType, finger.IsForce,
                                    finger.IsShowAperture, onShown,
                                    Guard(this, &TutorialPointingStepController::OnGuideEnd));
}

Task<> TutorialPointingStepController::LetPlayerTap() {
    co_await RealSeconds(kBreath);
    // During the wait, the window may have been hidden or the reference cleared, for instance
    // because the dialog beside it has ended. Touches must then stay as that end has left them.
    if (!mGuideFingerWindow || !mGuideFingerWindow->Visible()) co_return;
    // A target in the UI needs UI touches only; for any other, touches are opened in general.
    if (mGuideFingerWindow->IsClickOnUIObject()) SetUITouchable(true);
    else SetTouchable(true);
    // A SetVisible call that came before the window was there could only store its value; this
    // applies it.
    SetVisible(mVisible);
}

void TutorialPointingStepController::SetVisible(bool visible) {
    TutorialStepController::SetVisible(visible);
    if (mGuideFingerWindow) mGuideFingerWindow->SetFingerVisible(visible);
}

void TutorialPointingStepController::Stop() {
    if (mGuideFingerWindow) mGuideFingerWindow->Hide();
}

// --- Finger

void TutorialFingerStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // Undoes the unlocking by the base Start. Touches stay locked until LetPlayerTap opens them.
    SetTouchable(false);
    PointAt(mConfig.FingerStep);
}

void TutorialFingerStepController::OnFingerShown(UIGuideFingerWindow& window) {
    // The reference is cleared before the drop, so that the Stop which belongs to a drop leaves
    // this window alone.
    window.OnUnForceStopCallback = Guard(this, [this] {
        mGuideFingerWindow = nullptr;
        TutorialManager::Instance().DropTutorial();
    });
}

void TutorialFingerStepController::OnGuideEnd() {
    // Locking comes first, so that a second quick tap within the breath has no effect.
    SetTouchable(false);
    AfterBreath(Guard(this, &TutorialStepController::End));
}

// --- Dialog

void TutorialDialogStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    SetTouchable(false);
    // The first callback runs at the dialog's end, the second once it is shown. A pointer to a
    // virtual method still reaches the override, so the first one runs the End below and not the
    // base version.
    UIDialogWindow::ShowDialog(mAssetLoadKit, mConfig.DialogConfigPath, false,
                               Guard(this, &TutorialStepController::End),
                               Guard(this, [this] { AfterBreath(Guard(this, [] { SetUITouchable(true); })); }));
}

void TutorialDialogStepController::End() {
    mAssetLoadKit.Release();
    SetTouchable(false);
    // The qualified call inside a lambda is needed to reach the base version. A pointer to End
    // would run this override again, and the step would never complete.
    AfterBreath(Guard(this, [this] { TutorialStepController::End(); }));
}

// --- Dialog with finger and highlight

void TutorialAdvanceDialogStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    SetTouchable(false);
    // A step can be started again after a jump back, and End would do nothing if the flag were
    // still set.
    mHasEnded = false;
    const TutorialAdvancedDialogStep& step = mConfig.AdvancedDialogStep;
    // If the object is found only after the step has ended, the flag keeps its highlight off.
    // Null, or an object that is no component, leaves nothing to highlight.
    const auto highlight = Guard(this, [this](ui::Object* found) {
        mTransitionObject = dynamic_cast<ui::Component*>(found);
        SetHighlight(!mHasEnded);
    });
    // The dialog below does not wait for this search, so highlight and dialog may appear in either
    // order.
    if (step.ShowTransition)
        TutorialFingerStepController::FindTargetObject(step.TransitionPath.Url, step.TransitionPath.ChildPath, {},
                                                       highlight);
    UIDialogWindow::ShowDialog(mAssetLoadKit, step.DialogConfigPath, false,
                               Guard(this, &TutorialAdvanceDialogStepController::OnDialogEnd),
                               Guard(this, &TutorialAdvanceDialogStepController::OnDialogShown));
}

// For a list, its rows are switched along with the list itself. The rows are those present at the
// time of the call.
void TutorialAdvanceDialogStepController::SetHighlight(bool on) {
    if (!mTransitionObject) return;
    Highlight(*mTransitionObject, on);
    if (const auto* list = dynamic_cast<ui::List*>(&*mTransitionObject))
        for (ui::Object* item : list->Children())
            if (auto* row = dynamic_cast<ui::Component*>(item)) Highlight(*row, on);
}

void TutorialAdvanceDialogStepController::OnDialogShown(UIDialogWindow* window) {
    mDialogWindow = window;
    // With a finger, touches stay locked until the finger is there and LetPlayerTap opens them.
    if (mConfig.AdvancedDialogStep.ShowFinger) PointAt(mConfig.AdvancedDialogStep.FingerConfig);
    else AfterBreath(Guard(this, [] { SetUITouchable(true); }));
}

void TutorialAdvanceDialogStepController::OnFingerShown(UIGuideFingerWindow& window) {
    // The search for the target may outlast the dialog. A finger without its dialog is hidden
    // again.
    if (mHasEnded || !mDialogWindow) return window.Hide();
    // An unforced finger leaves the dialog usable, so the dialog is sorted last. A forced one is
    // sorted last itself and takes touches away from the dialog, which leaves the target as the
    // way on; End and Stop give them back.
    if (!mConfig.AdvancedDialogStep.FingerConfig.IsForce) return mDialogWindow->SetSortingOrderAtLast();
    window.SetSortingOrderAtLast();
    window.SetDims(false);  // the dialog below must stay readable
    mDialogWindow->GetComponent()->SetTouchable(false);
}

void TutorialAdvanceDialogStepController::OnGuideEnd() {
    if (mHasEnded) return;
    // End then runs after the dialog's closing transition, and through the pointer it is this
    // class's override.
    if (mDialogWindow) mDialogWindow->TransitionHide(Guard(this, &TutorialStepController::End));
    else End();
}

void TutorialAdvanceDialogStepController::OnDialogEnd() {
    // End comes first because it sets mHasEnded; if hiding the finger leads to OnGuideEnd, that
    // returns at once. Clearing the reference also keeps a waiting LetPlayerTap from unlocking
    // touches.
    End();
    if (UIGuideFingerWindow* finger = std::exchange(mGuideFingerWindow, {})) finger->TransitionHide();
}

void TutorialAdvanceDialogStepController::End() {
    // Both the dialog's end and a tap on the target can lead here. A second pass would complete
    // the step twice, with a callback that is already emptied.
    if (std::exchange(mHasEnded, true)) return;
    mAssetLoadKit.Release();
    SetTouchable(false);
    SetHighlight(false);
    if (mDialogWindow) mDialogWindow->GetComponent()->SetTouchable(true);
    AfterBreath(Guard(this, [this] { TutorialStepController::End(); }));
}

void TutorialAdvanceDialogStepController::Stop() {
    // A dropped step does not pass through End, so highlight and dialog are put back here, without
    // reporting completion.
    TutorialPointingStepController::Stop();
    SetHighlight(false);
    if (!mDialogWindow) return;
    mDialogWindow->GetComponent()->SetTouchable(true);
    mDialogWindow->Hide();
}

// --- Any tap

void TutorialClickNextStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    SetTouchable(false);
    // The tap that ended the step before must not end this one too, so the handler is added a
    // breath later.
    AfterBreath(Guard(this, [this] {
        SetTouchable(true);
        UILoading::Hide();  // the busy indicator would block the tap
        ui::Touches::Instance().onClick.Add(this, &TutorialClickNextStepController::End);
    }));
}

void TutorialClickNextStepController::End() {
    TutorialStepController::End();
    // Without this, later taps would end the step again.
    ui::Touches::Instance().onClick.Remove(this);
}

// --- Windows

void TutorialOpenPageStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    UIWindowManager& windows = UIWindowManager::Instance();
    const std::string url = ui::Packages::Instance().NormalizeUrl(mConfig.OpenPageStep.Url);
    // Reset because Start can run more than once, and the window may exist by the next time.
    mShownScreenFade = false;
    if (windows.IsWindowExist(url)) return OpenPage(url);
    // A window that does not exist yet would take time to appear, so the screen is faded in first
    // to cover that. The fade window must itself be loaded before it can be used.
    windows.LoadWindow(windows.GetUrl<UICommonScreenFadeWindow>(), Guard(this, [this, url] {
                           mShownScreenFade = true;
                           UICommonScreenFadeWindow::FadeInImmediately();
                           OpenPage(url);
                       }));
}

void TutorialOpenPageStepController::OpenPage(const std::string& url) {
    // Reaches the End below, which removes the cover again.
    UIWindowManager::Instance().OpenWindow(url, Guard(this, &TutorialStepController::End));
}

void TutorialOpenPageStepController::End() {
    // The step counts as ended only after the fade, so the next one does not begin under the
    // cover.
    if (mShownScreenFade) UICommonScreenFadeWindow::FadeOut(Guard(this, [this] { TutorialStepController::End(); }));
    else TutorialStepController::End();
}

void TutorialSetLobbyUIVisibilityStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    UILayerManager::Instance().SetLayerVisible(UILayerOrder::DEFAULT, mConfig.ShowUI);
    // Nothing is waited for, so without a configured delay the completion callback runs before
    // Start returns.
    End();
}
