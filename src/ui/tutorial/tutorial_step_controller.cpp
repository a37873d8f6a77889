/*
 * Carries a step from Start, which stores the callback and unlocks touches, through End, which
 * locks them and may wait, to Complete, which sets the lock for what follows and reports the end.
 */
#include "ui/tutorial/tutorial_step_controller.h"

#include "base/clock.h"
#include "ui/tutorial/tutorial_manager.h"

void TutorialStepController::Start(Callback<void()> onCompleted) {
    mOnCompleted = std::move(onCompleted);
    SetTouchable(true);
}

void TutorialStepController::End() {
    SetTouchable(false);
    if (mConfig.WaitBeforeStepCompleted <= 0.001f) return Complete();
    Clock::Instance().game.After(mConfig.WaitBeforeStepCompleted, Guard(this, &TutorialStepController::Complete));
}

void TutorialStepController::Complete() {
    // Without a pause, only the last step unlocks here; after the others, the next step's Start
    // does it.
    SetTouchable(mConfig.IsPauseNextStep ? !mConfig.PauseTouchable : IsLastStep);
    // The member is emptied before the call, as the callback may start this step again and store a
    // new one.
    std::exchange(mOnCompleted, {})();
}

void TutorialStepController::SetTouchable(bool touchable) { TutorialManager::SetTouchable(touchable); }

void TutorialStepController::SetUITouchable(bool touchable) { TutorialManager::SetUITouchable(touchable); }
