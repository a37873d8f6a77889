/*
 * Keeps a button's look in step with whether its function is unlocked, and explains the
 * requirement when a locked button is tapped. The constructor finds the function's row and
 * subscribes to the unlock service; SetButton attaches the listeners and does the first refresh.
 * RefreshUnlockState stores the result in mIsUnlock, which the tap handler reads later.
 */
#include "ui/common/unlock_button_controller.h"

#include <algorithm>

#include "config/loc.h"
#include "config/pre_condition_raw.h"
#include "config/system_unlock_raw.h"
#include "engine/ui/controller.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"

namespace {

// Compared with the column locked_effect, so the order of the names fixes their values: 0, 1 and
// 2.
enum LockedEffect { Hidden, Lock, NormalLook };

const system_unlock_raw* FindRow(protocol::SystemFunctionType type) {
    return system_unlock_raw::GetFirstDataIf([=](const system_unlock_raw& row) { return row.system_id == type; });
}

// Accepts null, so the result of FindRow can be passed on unchecked.
const pre_condition_raw* ConditionOf(const system_unlock_raw* row) {
    return row ? pre_condition_raw::GetData(row->pre_condition) : nullptr;
}

}  // namespace

UnlockButtonController::UnlockButtonController(protocol::SystemFunctionType functionType, ui::Component* button,
                                               UnlockButtonOptions options)
    : mFunctionType(functionType), mOptions(std::move(options)), mSystemUnlockRaw(FindRow(functionType)) {
    Service<SystemUnlockService>().OnSystemFunctionUnlock.Add(this, &UnlockButtonController::OnSystemFunctionUnlock);
    SetButton(button);
}

// The object whose taps are handled. It depends on mButton, so mButton must be set before this is
// called.
ui::Object* UnlockButtonController::TapSource() const {
    return mOptions.useRectCheckClick ? mButton->Parent() : static_cast<ui::Component*>(mButton);
}

void UnlockButtonController::SetButton(ui::Component* button) {
    // The old listeners must go while mButton still points to the old button, because TapSource
    // reads it.
    if (mButton) {
        TapSource()->onClick.Remove(this);
        mButton->onRemovedFromStage.Remove(this);
    }
    mButton = button;
    if (!button) return;
    button->onRemovedFromStage.Add(this, &UnlockButtonController::StopFollowing);
    TapSource()->onClick.Add(this, &UnlockButtonController::OnButtonClick);
    // The parent must catch the touches that a locked button ignores.
    if (mOptions.useRectCheckClick) button->Parent()->SetCatchesTouches(true);
    // Extra checks added after this call count only from the next refresh.
    RefreshUnlockState();
}

// Once the button has left the stage, unlock events no longer refresh it.
void UnlockButtonController::StopFollowing() { Service<SystemUnlockService>().OnSystemFunctionUnlock.Remove(this); }

void UnlockButtonController::OnSystemFunctionUnlock(protocol::SystemFunctionType functionType) {
    if (functionType == mFunctionType) RefreshUnlockState();
}

bool UnlockButtonController::IsSystemUnlocked() const {
    return Service<SystemUnlockService>().IsSystemUnlocked(mFunctionType);
}

void UnlockButtonController::RefreshUnlockState() {
    // Without a row, mIsUnlock keeps its initial true and the button is left untouched.
    if (!mSystemUnlockRaw) return;
    mIsUnlock = IsSystemUnlocked() && !mOptions.isMarkedAsComingSoon &&
                std::ranges::all_of(mExtraUnlockCheckInfos, [](const auto& info) { return info->IsUnlock(); });
    if (!mButton) return;

    switch (mSystemUnlockRaw->locked_effect) {
        case Hidden:
            // The custom callback runs only when unlocked; a locked button is still hidden by
            // SetVisible(false).
            if (mIsUnlock && mOptions.customRefreshButtonState) mOptions.customRefreshButtonState();
            else mButton->SetVisible(mIsUnlock);
            break;
        case Lock:
            // Page 1 of the controller "lock" means locked and page 0 unlocked. A button without
            // that controller turns grey instead.
            if (ui::Controller* lock = mButton->GetController("lock")) lock->SetSelectedIndex(!mIsUnlock);
            else mButton->SetGrayed(!mIsUnlock);
            break;
        case NormalLook: mButton->SetGrayed(false); break;
    }
    // A locked button lets its taps through to the parent, where OnButtonClick listens.
    if (mOptions.useRectCheckClick) mButton->SetTouchable(mIsUnlock);
}

void UnlockButtonController::OnButtonClick(ui::EventContext& context) {
    if (mIsUnlock || IsSystemUnlocked()) return;
    // The parent also reports taps beside the button, which must not show a message.
    if (mOptions.useRectCheckClick && !mButton->Contains(context.position)) return;
    const auto missing =
        std::ranges::find_if(mExtraUnlockCheckInfos, [](const auto& info) { return !info->IsUnlock(); });
    // The first extra check that fails explains itself, ahead of the general requirement.
    if (missing != mExtraUnlockCheckInfos.end()) return (*missing)->ShowTips();
    // The row can't be null here, since without one mIsUnlock stays true and the method has
    // already returned.
    if (mSystemUnlockRaw->locked_effect != Hidden) Toast().Set(GetUnlockTips()).Show();
}

const pre_condition_raw* UnlockButtonController::GetPreConditionRaw() const { return ConditionOf(mSystemUnlockRaw); }

std::string UnlockButtonController::GetUnlockTips() const {
    return mOptions.isMarkedAsComingSoon ? Loc("LOC_TIP_FUNCTION_COMING_SOON") : GetUnlockTips(mFunctionType);
}

std::string UnlockButtonController::GetUnlockTips(protocol::SystemFunctionType functionType) {
    const pre_condition_raw* condition = ConditionOf(FindRow(functionType));
    // Covers both a function without a row and a row whose condition isn't found.
    if (!condition) return "";
    return Loc("LOC_SPECIAL_ACTION_UNLOCK_TIPS", condition->GetDescription());
}

bool UnlockButtonController::TellIfLocked(protocol::SystemFunctionType functionType) {
    if (Service<SystemUnlockService>().IsSystemUnlocked(functionType)) return false;
    Toast().Set(GetUnlockTips(functionType)).Show();
    return true;
}
