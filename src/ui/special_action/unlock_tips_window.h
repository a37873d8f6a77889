// Offers to open a closed special action for a day.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

struct special_action_info_raw;

namespace lobby {
class UI_SpecialAction_UnlockTips_Main_Transition;
}

// SetSpecialAction() has to run before the player can press the open button, since Unlock() reads
// the action's id.
class UISpecialActionUnlockTipsWindow : public WindowOf<lobby::UI_SpecialAction_UnlockTips_Main_Transition> {
public:
    static void ShowFor(const special_action_info_raw& action, Callback<void()> onBought = {});
    void SetSpecialAction(const special_action_info_raw& action);

private:
    void Init() override;
    Task<> Unlock();

    // Points to the caller's row and doesn't own it.
    const special_action_info_raw* mAction = nullptr;
    // Runs after a successful purchase.
    Callback<void()> mOnBought;
};
